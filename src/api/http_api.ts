import * as content from './areas/content.ts';
import * as matches from './areas/matches.ts';
import * as membership from './areas/membership.ts';
import * as messages from './areas/messages.ts';
import * as organisers from './areas/organisers.ts';
import * as profile from './areas/profile.ts';
import * as referees from './areas/referees.ts';
import * as staff from './areas/staff.ts';
import * as users from './areas/users.ts';
import * as venues from './areas/venues.ts';
import * as zones from './areas/zones.ts';

/** One operation for each thing that the server can be asked over HTTP. All of them fail with an `ApiError`. */
export const HttpApi = {
  ...content,
  ...users,
  ...profile,
  ...matches,
  ...organisers,
  ...venues,
  ...zones,
  ...membership,
  ...messages,
  ...staff,
  ...referees,
};
