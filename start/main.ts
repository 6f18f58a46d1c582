import { homedir } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { SEEDED_LOGIN, startLocalService } from '#local-service/index.ts';
import { startApplication } from '#main/app/application.ts';
import { resolveApiBaseUrl } from '#main/app/service-client.ts';
import { createChromium } from '#runtime/chromium/index.ts';
import type { Log } from '#shared/log.ts';
import { version } from '../package.json';

const buildDir = dirname(dirname(fileURLToPath(import.meta.url)));

function applicationData(): string {
  if (process.platform === 'win32') return process.env.APPDATA ?? join(homedir(), 'AppData', 'Roaming');
  if (process.platform === 'darwin') return join(homedir(), 'Library', 'Application Support');
  return process.env.XDG_CONFIG_HOME || join(homedir(), '.config');
}

const hasDisplay =
  process.platform !== 'linux' || Boolean(process.env.DISPLAY || process.env.WAYLAND_DISPLAY);

const print: Log = (level, message, meta) => {
  if (level !== 'info' || process.env.KELVORI_VERBOSE) console.log(`[${level}] ${message}`, meta ?? '');
};

const userDataDir = process.env.KVR_DEV_USER_DATA_DIR || join(applicationData(), 'kelvori-dev');
const resourcesDir = join(process.cwd(), 'resources');

const runtime = createChromium({
  userData: userDataDir,
  resources: resourcesDir,
  bridgeFile: join(buildDir, 'bridge', 'chromium.js'),
  headless: !hasDisplay,
});
const isFirst = await runtime.claimSingleInstance(() => runtime.windows()[0]?.focus());
if (!isFirst) {
  console.log('· Kelvori is open already.');
  process.exit(0);
}

// Without an address the service runs here, with a practice audience and practice games.
const localService = process.env.DUNMOSS_API_URL
  ? null
  : await startLocalService({ folder: join(userDataDir, 'service') });

await runtime.ready();
const application = await startApplication({
  runtime,
  apiBaseUrl: localService?.origin ?? resolveApiBaseUrl(),
  version,
  launcherDir: join(buildDir, 'launcher'),
  userDataDir,
  resourcesDir,
  print,
});

console.log(`· Kelvori ${version} is open in ${runtime.name}${hasDisplay ? '' : ', without a display'}.`);
if (localService)
  console.log(`· Log in with ${SEEDED_LOGIN.email} and the password ${SEEDED_LOGIN.password}`);

let stopping = false;
async function stop(): Promise<void> {
  if (stopping) return;
  stopping = true;
  await application.stop();
  await localService?.stop();
  await runtime.exit(0);
}
runtime.on('quit-requested', () => void stop());
