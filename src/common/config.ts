export const KtConfig = {
  appBarHeight: 40,
  defaultErrorImage: 'assets/images/common/img_fail.png',
  /** For an official offline match without a logo of its own. */
  sceneMatchDefaultLogo: 'assets/images/main/live_tournament/logo.png',
  /** As WeChat knows the app: a build setting of a release. Without it nothing is shared there. */
  weChatId: import.meta.env.VITE_WECHAT_ID as string | undefined,
} as const;
