import { KtEvent } from '../../common/events.ts';

/** Has the pages load what a correction has changed, once the server has worked out the scores and ranks that follow. */
export const announce = (event: object): void => void setTimeout(() => KtEvent.fire(event), 1200);
