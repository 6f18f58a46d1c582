import { cpSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import { APP_ID } from '../runtime/electron/app-id.mjs';
import { productHost } from '../shared/product-hosts.mjs';
import { build } from './build.mjs';
import { preparePackages, root, runNpm, runOrExplain, say } from './prepare.mjs';
import { installForWindows } from './windows-packages.mjs';

/** Fetched only here: nobody but whoever makes a release needs its 300 packages. */
const BUILDER = 'electron-builder@26.18.1';
const RELEASE = join(root, '.release');
const APP = join(RELEASE, 'app');

const builderSettings = () => ({
  appId: APP_ID,
  productName: 'Kelvori',
  electronVersion: createRequire(import.meta.url)('electron/package.json').version,
  directories: { app: APP, output: RELEASE },
  extraResources: [{ from: join(root, 'resources'), to: '.' }],
  // Windows can't load a library from inside the archive.
  asarUnpack: ['node_modules/@koromix/**'],
  npmRebuild: false,
  // The application sets its feed itself, but the updater doesn't start without the file that this makes.
  publish: { provider: 'generic', url: `${productHost('service')}/api/updates` },
  win: {
    target: 'nsis',
    // The name under which the update check offers it. The builder fills the version in.
    artifactName: `Kelvori-staging-\${version}-setup.exe`,
    // The window's mark, in nine sizes.
    icon: join(root, 'start', 'kelvori.ico'),
  },
});

await runOrExplain(async () => {
  preparePackages();
  say('Building the application');
  const built = await build();
  rmSync(RELEASE, { recursive: true, force: true });
  for (const part of ['main', 'launcher', 'bridge'])
    cpSync(join(built, part), join(APP, part), { recursive: true });
  installForWindows(APP, { main: 'main/main.js', author: 'Kelvori' });

  say('Packaging it for Windows');
  const settings = join(RELEASE, 'builder.json');
  writeFileSync(settings, JSON.stringify(builderSettings(), null, 2));
  const args = ['--win', '--x64', '--publish=never', '--config', settings, ...process.argv.slice(2)];
  if (!runNpm(['exec', '--yes', '--', BUILDER, ...args], { output: 'inherit' }))
    throw new Error('Failed: packaging');
  say(`It lies in ${RELEASE}`);
});
