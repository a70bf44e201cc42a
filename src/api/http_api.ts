import * as areas from './areas/index.ts';

/**
 * One operation for each thing that the server can be asked over HTTP. All of them fail with an `ApiError`. An area asks
 * under its own name, and is answered so in development.
 */
// The linter doesn't see through "...": only by the written type does it notice a forgotten `await`.
export const HttpApi: typeof areas = { ...areas };
