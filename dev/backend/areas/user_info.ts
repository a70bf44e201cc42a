/*
 * Builds the account record that a phone receives, from the stored user, the membership, the home
 * and the addresses of the services. Those addresses are all derived by serverConfig from the one
 * `home` URL.
 */
import type { User } from '../world/accounts.ts';
import type { Caller } from '../world/area.ts';
import { membershipOf } from '../world/experience.ts';
import { homeOf } from '../world/people.ts';
import type { World } from './index.ts';

/** The own account as every login and profile operation answers it. The phone goes on with whatever it says. */
export function userInfo(world: World, user: User, token: string | null, home: Caller['home']) {
  // Naming these fields takes them out of `profile`. Of the password, only whether there is one
  // goes out, as 0 or 1.
  const { password, devices, gameSound, teammates, cards, experience, ...profile } = user;
  return {
    ...profile,
    ...membershipOf(world, user),
    ...homeOf(user.user_id),
    ...serverConfig(home),
    _id: profile.user_id,
    user_token: token ?? '',
    is_set_password: password ? 1 : 0,
  };
}

/** Where the platform's other services are. */
export function serverConfig(home: Caller['home']) {
  const { protocol, hostname, port, pathname } = new URL(home);
  const secure = protocol === 'https:';
  // URL leaves the port empty when it is the protocol's default, so it is filled in here: an https
  // home without a port gives wss and 443.
  const socket = { protocol: secure ? 'wss' : 'ws', ip: hostname, port: port || (secure ? '443' : '80') };
  // Without its leading slash, "/dev" becomes "dev", and the hall's route "dev/hall".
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
