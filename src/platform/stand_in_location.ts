/**
 * In development: a phone in the old town of Nanjing that walks eastward. `?location=` says how it takes the question for
 * its place: "ask", "granted" or "denied"; "off" is one that never looks, "nowhere" one that finds nothing.
 */
const mode = new URLSearchParams(location.search).get('location');
let permission: PermissionState = mode === 'ask' ? 'prompt' : mode === 'denied' ? 'denied' : 'granted';

const query = navigator.permissions.query.bind(navigator.permissions);
navigator.permissions.query = async (wanted) =>
  wanted.name === 'geolocation' ? ({ state: permission } as PermissionStatus) : query(wanted);

const begun = Date.now();
const here = () => ({ latitude: 32.0411, longitude: 118.7841 + (Date.now() - begun) / 1e8 });

function watchPosition(run: PositionCallback, fail: PositionErrorCallback): number {
  if (permission === 'prompt') permission = confirm('Pemvo wants to know where you are.') ? 'granted' : 'denied';
  const tell = () => {
    if (permission === 'denied') fail({ code: 1, PERMISSION_DENIED: 1 } as GeolocationPositionError);
    else if (mode !== 'nowhere') run({ coords: here() } as GeolocationPosition);
  };
  return window.setInterval(tell, 1000);
}

const geolocation = {
  watchPosition,
  clearWatch: (id: number) => clearInterval(id),
  getCurrentPosition(run: PositionCallback, fail: PositionErrorCallback) {
    const id = watchPosition(
      (position) => {
        clearInterval(id);
        run(position);
      },
      (error) => {
        clearInterval(id);
        fail(error);
      },
    );
  },
};
Object.defineProperty(navigator, 'geolocation', { value: mode === 'off' ? undefined : geolocation });

export {};
