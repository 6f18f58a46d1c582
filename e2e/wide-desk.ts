import { liveDesk } from './live-desk.ts';

/** A window in which the top bar says everything in words. */
export async function wideDesk(options: Parameters<typeof liveDesk>[0] = {}) {
  const desk = await liveDesk(options);
  await desk.screen.page.setViewport({ width: 1920, height: 1080 });
  return desk;
}
