import { vi } from 'vitest';
import { commands } from '../../src/api/commands.ts';
import { endpoints } from '../../src/api/endpoints.ts';
import { KtWsManager } from '../../src/api/ws_manager.ts';
import { ApiError } from '../../src/net/api_error.ts';
import { httpManager } from '../../src/net/http.ts';
import type { TestPhone } from './test_phone.ts';

/** What becomes of a request, by the name of its operation: it may get lost, or only its answer. */
export type Fate = (name: string, ask: () => Promise<unknown>) => Promise<unknown>;

/** From now on, the app's own operations are those of this phone: for tests without a browser. */
export function runAppOn(phone: TestPhone, suffer: Fate): void {
  const send = (name: string, ask: () => unknown) =>
    suffer(name, async () => {
      try {
        return await ask();
      } catch (refusal) {
        throw new ApiError(-1, (refusal as Error).message);
      }
    });
  const request = (path: string, params = {}) => {
    const [name] = Object.entries(endpoints).find(([, endpoint]) => endpoint.path === path)!;
    const given = Object.fromEntries(Object.entries(params).filter(([, value]) => value !== null));
    return send(name, () => phone.http(name as keyof typeof endpoints, given as never));
  };
  vi.spyOn(httpManager, 'get').mockImplementation(request);
  vi.spyOn(httpManager, 'post').mockImplementation(request);
  vi.spyOn(KtWsManager, 'send').mockImplementation((cmd, params) => {
    const [name] = Object.entries(commands).find(([, command]) => command.cmd === cmd)!;
    return send(name, () => phone.hall(name as keyof typeof commands, params as never)) as never;
  });
}
