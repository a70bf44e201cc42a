import { Geolocation, type PermissionStatus } from '@capacitor/geolocation';
import { AndroidSettings, NativeSettings } from 'capacitor-native-settings';
import type { LocationPermission, Services } from './services.ts';

const locationPermission = ({ location, coarseLocation }: PermissionStatus): LocationPermission =>
  [location, coarseLocation].includes('granted')
    ? 'whileInUse'
    : location === 'denied' && coarseLocation === 'denied'
      ? 'deniedForever'
      : 'denied';

/** The plugin's only error that doesn't end a search. */
const notFound = 'OS-PLUG-GLOC-0002';

export const location: Services['location'] = {
  // The plugin refuses to tell the permission while the phone looks for no position.
  isEnabled: () =>
    Geolocation.checkPermissions().then(
      () => true,
      () => false,
    ),
  permission: async () => locationPermission(await Geolocation.checkPermissions()),
  requestPermission: async () => locationPermission(await Geolocation.requestPermissions()),
  watch(run, onFailure) {
    const id = Geolocation.watchPosition(
      // Whoever asks knows how long to wait. The plugin would fall silent when its own time is over.
      { enableHighAccuracy: true, interval: 3000, minimumUpdateInterval: 3000, timeout: 2 ** 31 - 1 },
      (position, error) => {
        if (position) run(position.coords);
        else if (error?.code === notFound) run(null);
        else onFailure(error);
      },
    );
    return () => void id.then((id) => Geolocation.clearWatch({ id })).catch(() => {});
  },
  openSettings: async () => void (await NativeSettings.openAndroid({ option: AndroidSettings.Location })),
};
