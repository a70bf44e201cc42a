import { CapacitorHttp } from '@capacitor/core';

// The bridge asks other servers through an address of its own. What goes wrong by that is put right here.

// It has put a function of its own in the place of the class.
const requests = Object.getPrototypeOf(new XMLHttpRequest());
const { get: askedAddress } = Object.getOwnPropertyDescriptor(requests, 'responseURL')!;

/** Players look for the parts of a stream where the stream itself came from. */
Object.defineProperty(requests, 'responseURL', {
  get(this: XMLHttpRequest) {
    const address: string = askedAddress!.call(this);
    const isBridge = address.includes('/_capacitor_http_interceptor_?');
    return isBridge ? new URL(address).searchParams.get('u') : address;
  },
});

const { fetch } = window;

/** It fails where a server sends on from http to https, as many do with their pictures. */
window.fetch = async (target, options) => {
  try {
    return await fetch(target, options);
  } catch (failure) {
    const next = typeof target === 'string' && target.startsWith('http:') ? await redirection(target) : null;
    if (!next) throw failure;
    return fetch(next, options);
  }
};

async function redirection(url: string): Promise<string | null> {
  const question = { method: 'HEAD', url, connectTimeout: 10_000, readTimeout: 10_000 };
  const answer = await CapacitorHttp.request(question).catch(() => null);
  return new Headers(answer?.headers).get('Location');
}
