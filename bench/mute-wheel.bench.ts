import { test } from 'vitest';
import { openMuteWheel, reachesPhase } from '#e2e/harness/mute-wheel-page.ts';
import { liveDesk } from '#e2e/harness/signed-in-app.ts';
import { report } from './figure.ts';
import { gaugesOf } from './full-show.ts';

const FRAMES = 120;

/** Runs in the page. */
async function passFrames(count: number): Promise<void> {
  for (let frame = 0; frame < count; frame++) await new Promise(requestAnimationFrame);
}

test('a spin in the mute wheel’s preview', async (context) => {
  const { screen, ask } = await liveDesk();
  const { page } = screen;
  await ask('updateMuteWheel', { config: { play: { spinMs: 12_000 } } });
  await page.reload();
  await openMuteWheel(screen, { width: 1536, height: 960 });
  const gauges = await gaugesOf(page);

  async function msPerFrame(tab: string): Promise<number> {
    await page.locator(`[data-tab="${tab}"]`).click();
    await screen.press('Test mute spin');
    await reachesPhase(screen, 'spin');
    await page.evaluate(passFrames, 30);
    const busyMs = await gauges.busyMs('TaskDuration', () => page.evaluate(passFrames, FRAMES));
    await screen.press('Reset');
    return busyMs / FRAMES;
  }

  await msPerFrame('design');
  const floor = { what: 'beside the Settings tab', value: await msPerFrame('settings') };
  const value = await msPerFrame('design');
  await report(context, { what: 'A frame of a mute spin beside ten thumbnails', value, unit: 'ms', floor });
});
