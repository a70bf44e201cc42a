export const KtConfig = {
  appBarHeight: 40,
  defaultErrorImage: 'assets/images/common/img_fail.png',
  /** For an official offline match without a logo of its own. */
  sceneMatchDefaultLogo: 'assets/images/main/live_tournament/logo.png',
} as const;
