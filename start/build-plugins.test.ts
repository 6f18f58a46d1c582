/*
 * Bundles the real bridge in memory, once to see zod refused and once to see it kept out.
 */
import { build } from 'vite';
import { expect, test } from 'vitest';
import { inlineValueOf, refuseZod } from './build-plugins.mjs';

const buildBridge = (plugins = [refuseZod]) =>
  build({
    configFile: false,
    logLevel: 'silent',
    plugins,
    build: { write: false, lib: { entry: 'bridge/bridge.ts', formats: ['es'] } },
  });

test('a bundle that loads zod fails, and names the imports that lead there', async () => {
  await expect(buildBridge()).rejects.toThrow(
    /bridge\/bridge\.ts\s+imports bridge\/channel-list\.ts\s+imports shared\/channels\/table\.ts\s+imports shared\/channels\/[\w-]+\.ts\s+imports zod/,
  );
});

test('an inlined module brings its value and none of its imports', async () => {
  // Vite may return one result or several, and flat() takes either. As refuseZod runs here too,
  // the build succeeds only when the inlined list no longer pulls in zod.
  const [bundle] = [await buildBridge([inlineValueOf('bridge/channel-list.ts'), refuseZod])].flat();
  expect(bundle).toMatchObject({ output: [{ code: expect.stringContaining('app:get-version') }] });
});
