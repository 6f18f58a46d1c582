import type { StreamViews } from '#local-service/stream-page/view.ts';

/** Takes the place of the stream page's own table. */
export const STREAM_VIEWS: StreamViews = new Map([
  ['classic', async () => (await import('./sample-view.tsx')).TopLiker],
]);
