// The matches of a new world that tests and journeys speak of. `seeds.ts` says what they are like.
export const practice = 6001;
export const rotation = 6002; // a practice in which partners change
export const duplicate = 1001;
export const byRate = 2001; // a duplicate, too
export const twoRooms = 3001;
export const roundRobin = 4001;
export const realCards = 7001;
export const realDuplicate = 1004;
export const singles = 7002;
export const tournament = 8001;
export const carnival = 8004; // three hundred tables
// People still sign up for these, and come hours later.
export const openPairs = 1002;
export const openSingles = 7003;
export const openFours = 3002;
export const mainTournament = 8002;
export const withPassword = 8003;
// These are held by a zone and by venues.
export const zoneMatch = 1201;
export const venueMatch = 8301;
export const laterVenueMatch = 7301;
export const membersOnly = 8302;
