import type { controls, World } from './backend/areas/index.ts';

type Controls = typeof controls;
export type Control = {
  [K in keyof Controls]: Controls[K] extends (world: World, ...values: infer V) => infer R
    ? (...values: V) => Promise<Awaited<R>>
    : never;
};

/** The controls of a world, for journeys and for the page beside the phone: `control(origin, 'main').moveClock(60_000)`. */
export const control = (origin: string, world: string) =>
  new Proxy({} as Control, {
    get:
      (_, name: string) =>
      async (...values: unknown[]) => {
        const response = await fetch(`${origin}/~${world}/control/${name}`, {
          method: 'POST',
          body: JSON.stringify(values),
        });
        if (!response.ok) throw new Error(`The control "${name}" failed: ${await response.text()}`);
        return response.json();
      },
  });

/** What a phone remembers of a login, as it stands in its store: the app is signed in at its next start. */
export async function signedInMemory(world: Control, tel: string, phone: string) {
  const deviceId = `phone-${phone}`;
  const { user_id, token } = await world.signIn(tel, deviceId);
  return { device_id: `text:"${deviceId}"`, user_id: `int:${user_id}`, token: `text:"${token}"` };
}
