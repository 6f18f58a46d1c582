/*
 * Builds the page script with Vite, starts a Chromium runtime with it and runs each entry of the
 * shared contract as a test of its own. The checks share one runtime, one set of pages and one
 * server, made in beforeAll and taken down in afterAll, so a check can affect those after it.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';
import { afterAll, beforeAll, test } from 'vitest';
import { createChromium } from '#runtime/chromium/index.ts';
import type { Tools } from '#runtime/contract.ts';
import { contract, startServer } from '#runtime/contract.ts';
import { steerPages } from '#runtime/contract-pages.ts';

let folder = '';
let tools: Tools;

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'kelvori-chromium-'));
  const [bridgeFile, userData] = [join(folder, 'steered.js'), join(folder, 'user-data')];
  await build({
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    build: {
      target: 'chrome120',
      outDir: folder,
      lib: {
        entry: 'runtime/page/steered.ts',
        formats: ['iife'],
        name: 'steered',
        // bridgeFile points to this very name inside the output folder, so the two have to change
        // together.
        fileName: () => 'steered.js',
      },
    },
  });
  const runtime = createChromium({
    userData,
    resources: folder,
    bridgeFile,
    headless: !process.env.DISPLAY,
    endProcess: () => {},
  });
  await runtime.ready();
  tools = { runtime, pages: await steerPages(runtime, bridgeFile), server: await startServer() };
});

afterAll(async () => {
  await tools.runtime.exit(0);
  await tools.pages.remove();
  tools.server.stop();
  await rm(folder, { recursive: true, force: true });
});

for (const [duty, check] of Object.entries(contract)) test(duty, () => check(tools));
