/*
 * Times a coin jar's page from its opening until its pile is painted, against a bare page that
 * only builds the pile. One state feeds both: it is posted to a local service, which gives out the
 * jar's link, and served to the bare page as JSON. The two pages take turns, and each time comes
 * from the page's own clock, which starts when it opens.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished, test } from 'vitest';
import { until } from '#e2e/harness/app.ts';
import { startBroadcaster } from '#e2e/harness/stream-page.ts';
import { SEEDED_LOGIN, startLocalService } from '#local-service/index.ts';
import { barePage } from './bare-page.ts';
import { reportTimes } from './figure.ts';
import { serve } from './serve.ts';

const GIFTS = 300;
const VALUES = [1, 1, 1, 1, 5, 10, 30, 99, 299, 1000, 30_000];
const ROUNDS = 7;

/**
 * A drop is its number, from 1 to 300, and an index into `gifts`. Since 7 and 11 share no divisor,
 * the indexes 0, 7, 3, 10, 6 and so on reach all eleven values before one repeats.
 */
const state = {
  stream: 'stream',
  seq: GIFTS,
  gifts: VALUES.map((value) => ({ image: null, value })),
  drops: Array.from({ length: GIFTS }, (_, index) => [index + 1, (index * 7) % VALUES.length]),
  visible: true,
};

/** The link of the seeded jar, which holds these gifts. */
async function jarLink(): Promise<string> {
  const folder = await mkdtemp(join(tmpdir(), 'kelvori-bench-'));
  onTestFinished(() => rm(folder, { recursive: true, force: true }));
  const streamPageDir = join(process.env.KELVORI_BUILD ?? '', 'stream-page');
  const service = await startLocalService({ folder, streamPageDir, ports: 'free', practice: false });
  // Vitest runs these hooks in reverse order, so the service stops before its folder is removed.
  onTestFinished(service.stop);
  const overlays = `${service.origin}/api/stream-overlays`;
  const headers = {
    cookie: `dn_session=${service.control.token(SEEDED_LOGIN.email)}`,
    'content-type': 'application/json',
  };
  const body = JSON.stringify({ items: [{ overlayId: 'overlay-coin_jar', state, justCompleted: false }] });
  await fetch(`${overlays}/progress`, { method: 'POST', headers, body });
  const { data } = await (await fetch(`${overlays}/overlay-coin_jar/obs-url`, { headers })).json();
  return data.obsUrl;
}

test('a coin jar that opens in mid-stream', async (context) => {
  const [link, html, broadcaster] = await Promise.all([
    jarLink(),
    barePage('bare-pile.ts'),
    startBroadcaster(),
  ]);
  const origin = await serve(({ url }, response) =>
    response.end(url === '/jar.json' ? JSON.stringify(state) : html),
  );
  const full: number[] = [];
  const floor: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const bare = await broadcaster.open(origin);
    // The title is empty until the pile is built.
    floor.push(Number(await until('the bare pile', () => bare.page.title())));
    await bare.page.close();
    const jar = await broadcaster.open(link);
    const filled = await jar.page.waitForFunction(
      () => {
        // The jar counts as full once something is painted in this square of 40 by 40 pixels. The
        // check then returns the page's time, which ends the wait and is its result. With a look
        // every 20 ms, that time can be late by about as much.
        const pile = document.querySelector('canvas')?.getContext('2d')?.getImageData(380, 500, 40, 40);
        return pile?.data.some(Boolean) && performance.now();
      },
      { polling: 20 },
    );
    full.push(Number(await filled.jsonValue()));
    // Closed before the next round, so that a finished page takes no processor time from the one
    // being measured.
    await jar.page.close();
  }
  await reportTimes(
    context,
    0.5,
    { what: `A coin jar of ${GIFTS} gifts, from the page's opening until it is full`, times: full },
    { what: 'its pile alone, built in one go', times: floor },
  );
});
