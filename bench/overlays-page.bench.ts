import { test } from 'vitest';
import { until } from '#e2e/harness/app.ts';
import { overlaysPage } from '#e2e/harness/overlays-page.ts';
import { liveDesk } from '#e2e/harness/signed-in-app.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { report } from './figure.ts';

const SNAPSHOTS = 30;

/** The window's script, style and layout time for each new like total, with the like goal's editor open. */
async function snapshotMs(overlayCount: number): Promise<number> {
  const desk = await liveDesk({
    prepare: ({ control }) =>
      control.edit(SEEDED_LOGIN.email, (account) => {
        const copies = account.streamOverlays.map((overlay) => ({ ...overlay, id: `${overlay.id}-copy` }));
        account.streamOverlays = [...account.streamOverlays, ...copies].slice(0, overlayCount);
      }),
  });
  const { page } = await overlaysPage(desk);
  await desk.goLive('game-skyward-isles');

  async function like(roomTotal: number): Promise<void> {
    desk.control.relay.send('like', { likeCount: 1, roomTotal, user: null });
    await until(`${roomTotal} likes`, () =>
      page.$eval(
        'main section footer b',
        (left, total) => left.textContent === String(500 - total),
        roomTotal,
      ),
    );
  }
  async function busyMs(): Promise<number> {
    const { ScriptDuration = 0, RecalcStyleDuration = 0, LayoutDuration = 0 } = await page.metrics();
    return (ScriptDuration + RecalcStyleDuration + LayoutDuration) * 1000;
  }

  await like(1);
  const before = await busyMs();
  for (let total = 2; total < 2 + SNAPSHOTS; total++) await like(total);
  const took = (await busyMs()) - before;
  await desk.quit();
  return took / SNAPSHOTS;
}

test('a live snapshot on the overlays page', async (context) => {
  await report(context, {
    what: 'A live snapshot on the overlays page with 20 overlays',
    value: await snapshotMs(20),
    unit: 'ms',
    floor: { what: 'that with one', value: await snapshotMs(1) },
  });
});
