const { DEV, VITE_API_HOST, VITE_WEB_HOST, VITE_CRASH_REPORT_URL } = import.meta.env;

const world = () => `${location.host}/~${new URLSearchParams(location.search).get('world') ?? 'main'}`;
const scheme = () => (DEV ? location.protocol : 'https:');

/**
 * Where the platform's servers are: build settings of a release. In development it is the back end inside the page's own
 * server, and the world that the page asks for.
 */
export const servers = {
  apiBaseUrl: () => `${scheme()}//${DEV ? world() : VITE_API_HOST}/ztsm-api/api/v1/`,
  /** A page of the platform's web site, for example "/dist/user-terms.html". */
  webPage: (path: string) => `${scheme()}//${DEV ? world() : VITE_WEB_HOST}${path}`,
  /** The web site as people read it. */
  webHost: DEV ? 'www.pemvo.example' : (VITE_WEB_HOST as string),
  /** Whether nobody on the way can change what comes from there. In development the own server is trusted as it is. */
  isSecure: (url: string) =>
    URL.canParse(url) && (new URL(url).protocol === 'https:' || (DEV && new URL(url).origin === location.origin)),
  /** Without an address, no crash report leaves the phone. */
  crashReportUrl: VITE_CRASH_REPORT_URL as string | undefined,
};
