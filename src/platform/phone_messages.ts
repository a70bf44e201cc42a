/**
 * In development: what happens to the phone, told as `{ phone: name, value }` by the frame around it or by a journey. Nobody
 * else is heard.
 */
export const onPhoneMessage = (run: (message: MessageEvent['data']) => void): void =>
  window.addEventListener('message', ({ data, source }) => {
    if ((source === window.parent || source === window) && typeof data?.phone === 'string') run(data);
  });
