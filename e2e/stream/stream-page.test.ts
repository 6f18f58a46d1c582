/*
 * Runs a real build of the stream page against a local service, with pages opened as a broadcaster
 * would. The build is made once, with the sample view in its table, and shared by the tests, while
 * startStream gives each test a service, a link and free ports of its own. Posts travel through
 * the service to the open pages, and the tests read what those then show.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Plugin } from 'vite';
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest';
import { seededPorts } from '#local-service/catalogue.ts';
import { freePorts, SERVICE_PORT } from '#local-service/ports.ts';
import { startForTest } from '#local-service/testing/start.ts';
import { buildStreamPage } from '#start/build.mjs';
import { until } from '../harness/app.ts';
import { startBroadcaster } from '../harness/stream-page.ts';

const sampleViews: Plugin = {
  name: 'sample-views',
  enforce: 'pre',
  // Matches the import as it is written, whoever the importer is; null leaves other ids to the
  // next resolver.
  resolveId: (id) => (id === './views.ts' ? join(import.meta.dirname, 'sample-views.ts') : null),
};

let built = '';
beforeAll(async () => {
  built = await mkdtemp(join(tmpdir(), 'kelvori-stream-page-'));
  await buildStreamPage(built, [sampleViews]);
});
afterAll(() => rm(built, { recursive: true }));

/** A service with one link, on ports that stay the test's own across a restart. */
async function startStream() {
  const ports = await freePorts([SERVICE_PORT, ...seededPorts()]);
  onTestFinished(ports.release);
  // The service gets a release that does nothing, so stopping it doesn't give up ports that the
  // next start needs. The real release waits for the end of the test.
  const options = { streamPageDir: join(built, 'stream-page'), ports: { ...ports, release: async () => {} } };
  let running = await startForTest(options);
  const { service, folder, call } = running;
  const { overlay } = (await call('POST /overlays', { elements: [] })).data;
  const link: string = (await call(`GET /overlays/${overlay.id}/obs-url`)).data.obsUrl;
  const avatarUrl = `${service.origin}/outside/avatars/9.x/initials/png?seed=Noor`;
  return {
    link,
    control: service.control,
    broadcaster: await startBroadcaster(),
    // Reads running at the time of the call, so after a restart posts reach the new service.
    post: (nickname: string, count: number) =>
      running.call('POST /overlay-top-liker', { nickname, avatarUrl, count }),
    renewLink: () => running.call(`POST /overlays/${overlay.id}/secret/rotate`),
    stop: () => running.service.stop(),
    async start() {
      running = await startForTest({ ...options, folder });
    },
  };
}

test('a stream page shows what is posted, outlives a restart of the service, and empties with its link', async () => {
  const stream = await startStream();
  const source = await stream.broadcaster.open(stream.link);
  const { page } = source;
  const isEmpty = async () => (await source.text()) === '';
  await until('the first event', () => page.$('link[href*=bangers]'));
  expect(await source.text()).toBe('');

  // In a replacement string $& stands for the matched text, so a plain replace would show "{name}
  // leads".
  await stream.post('$&', 1);
  await source.sees('$& leads');
  await until('the picture', () => page.$eval('img', ({ naturalWidth }) => naturalWidth));
  await until('the web font', () =>
    page.evaluate(() =>
      [...document.fonts].some((font) => font.family === 'Bangers' && font.status === 'loaded'),
    ),
  );
  // These figures fit a page of 800 by 600: the 1080 square shrinks to 600 and leaves 100 at
  // either side.
  expect(await (await page.$('main'))?.boundingBox()).toMatchObject({
    x: expect.closeTo(100),
    y: expect.closeTo(0),
    width: expect.closeTo(600),
  });
  const grounds = await page.$$eval('html, body, #root', (all) =>
    all.map((element) => getComputedStyle(element).backgroundColor),
  );
  expect(new Set(grounds)).toEqual(new Set(['rgba(0, 0, 0, 0)']));

  await stream.post('Broken', 2);
  await until('an empty page', isEmpty);
  await stream.post('Noor', 3);
  await source.sees('Noor leads');

  // Listening starts before the stop, or the failed request could pass unnoticed.
  const refused = new Promise((resolve) => page.once('requestfailed', resolve));
  await stream.stop();
  await refused;
  expect(await source.text()).toContain('Noor leads');
  await stream.start();
  await stream.post('Tavi', 4);
  await source.sees('Tavi leads');

  await stream.renewLink();
  await until('an empty page', isEmpty);
  expect((await fetch(stream.link)).status).toBe(404);
  expect(await (await stream.broadcaster.open(stream.link)).text()).toBe('');
});

test('more sources than a browser has connections all show, also one whose code failed to load', async () => {
  const stream = await startStream();
  await stream.post('Noor', 1);
  stream.control.fault('GET /stream-page/assets/sample-view*.js', { status: 503, times: 1 });
  const sources = [];
  // Browsers open at most six HTTP/1.1 connections to one host, so a seventh source would be left
  // waiting if each held one.
  while (sources.length < 7) sources.push(await stream.broadcaster.open(stream.link));
  for (const source of sources) await source.sees('Noor leads');

  for (const count of [2, 3, 4]) await stream.post('Tavi', count);
  // The 1 was posted before the sources opened. The rest must reach each page singly and in order,
  // without a remount, which would clear the list.
  for (const source of sources) await source.sees('1 2 3 4');
});
