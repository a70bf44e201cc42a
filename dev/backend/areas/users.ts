import { type Answers, type Caller, refuse } from '../area.ts';

export const answers = {
  preLogin: (_world, { home }) => ({ game_env_config: serverConfig(home), match_device_bind_status: false }),

  getUserInfo: () => refuse(-1005, '登录信息已过期，请重新登录'),

  logout: () => null,
} satisfies Partial<Answers>;

/** Where the platform's other services are. Every login reply tells it, too. */
function serverConfig(home: Caller['home']) {
  const { protocol, hostname, port, pathname } = new URL(home);
  const secure = protocol === 'https:';
  const socket = { protocol: secure ? 'wss' : 'ws', ip: hostname, port: port || (secure ? '443' : '80') };
  const route = pathname.slice(1);
  return {
    official_website_url: `${home}/dist/index.html`,
    game_download: `${home}/dist/download.html`,
    cdn_base_url: `${home}/cdn`,
    agora_appid: 'development',
    jpush_app_key: 'development',
    game_ws_protocol: socket.protocol,
    game_ws_ip: socket.ip,
    game_ws_port: socket.port,
    game_ws_route: `${route}/hall`,
    engine_ws_protocol: socket.protocol,
    engine_ws_ip: socket.ip,
    engine_ws_port: socket.port,
    engine_ws_route: `${route}/game`,
  };
}
