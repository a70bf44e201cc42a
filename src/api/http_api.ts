import * as account from './areas/account.ts';
import * as app from './areas/app.ts';
import * as home from './areas/home.ts';
import * as live from './areas/live.ts';
import * as membership from './areas/membership.ts';
import * as messages from './areas/messages.ts';
import * as organiser from './areas/organiser.ts';
import * as profile from './areas/profile.ts';
import * as records from './areas/records.ts';
import * as referee from './areas/referee.ts';
import * as venues from './areas/venues.ts';
import * as zones from './areas/zones.ts';

/**
 * One operation for each thing that the server can be asked over HTTP. All of them fail with an `ApiError`. An area asks
 * under its own name, and is answered so in development.
 */
export const HttpApi = {
  ...account,
  ...app,
  ...home,
  ...live,
  ...membership,
  ...messages,
  ...organiser,
  ...profile,
  ...records,
  ...referee,
  ...venues,
  ...zones,
};
