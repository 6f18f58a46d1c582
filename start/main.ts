import { homedir } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { LocalService } from '#local-service/index.ts';
import { addSteamLibrary } from '#main/mods/find/steam.ts';
import { resolveApiBaseUrl } from '#main/service/service-client.ts';
import { runApplication } from '#main/wiring/application.ts';
import { findElectron } from '#runtime/electron/find-electron.mjs';
import { runElectron } from '#runtime/electron/run-electron.ts';
import { errorText } from '#shared/result.ts';
import { version } from '../package.json';
import { recordPracticeMod } from './record-practice-mod.ts';
import { createTerminalLog } from './terminal-log.ts';

const buildDir = dirname(dirname(fileURLToPath(import.meta.url)));
/** Builds lie in `.build/<process>`. The working folder is another one when the system starts this for a link. */
const sourceDir = dirname(dirname(buildDir));

function applicationData(): string {
  if (process.platform === 'win32') return process.env.APPDATA ?? join(homedir(), 'AppData', 'Roaming');
  if (process.platform === 'darwin') return join(homedir(), 'Library', 'Application Support');
  return process.env.XDG_CONFIG_HOME || join(homedir(), '.config');
}

const hasDisplay =
  process.platform !== 'linux' || Boolean(process.env.DISPLAY || process.env.WAYLAND_DISPLAY);

// Electron is the streamer's desktop. Where it is installed, this file starts once more inside of it.
const isElectron = Boolean(process.versions.electron);
const electron = isElectron || !hasDisplay ? null : findElectron();
if (electron) {
  process.exit(await runElectron(electron, fileURLToPath(import.meta.url), process.argv.slice(2)));
}

const userData = process.env.KVR_DEV_USER_DATA_DIR || join(applicationData(), 'kelvori-dev');
const places = {
  userData,
  resources: join(sourceDir, 'resources'),
  bridgeFile: join(buildDir, 'bridge', 'launcher.js'),
};
const runtime = isElectron
  ? (await import('#runtime/electron/index.ts')).createElectron(places)
  : (await import('#runtime/chromium/index.ts')).createChromium({ ...places, headless: !hasDisplay });

let localService: LocalService | null = null;
let logIn = '';

/** There is no mail server: whoever has to follow a link finds it here. */
function printMail({ to, subject, text }: { to: string; subject: string; text: string }): void {
  console.log(`· Mail to ${to}: ${subject}\n\n${text}\n`);
  const link = /\bkelvori:\/\/\S+/.exec(text)?.[0];
  // The Windows prompt takes single quotes for part of the argument.
  const quote = process.platform === 'win32' ? '"' : "'";
  if (link)
    console.log(`· To follow the link, run in a second terminal: npm start -- ${quote}${link}${quote}\n`);
}

function explainTakenPort(error: NodeJS.ErrnoException & { port?: number }): never {
  if (error.code !== 'EADDRINUSE') throw error;
  throw new Error(`Another program uses port ${error.port}. Please close it, and start again.`);
}

async function openService(): Promise<string> {
  if (runtime.isPackaged || process.env.DUNMOSS_API_URL) return resolveApiBaseUrl();
  // Without an address the service runs here, with a practice audience and practice games.
  const { SEEDED_LOGIN, startLocalService } = await import('#local-service/index.ts');
  logIn = `${SEEDED_LOGIN.email} and the password ${SEEDED_LOGIN.password}`;
  const practiceLibrary = join(userData, 'practice-games');
  addSteamLibrary(practiceLibrary);
  localService = await startLocalService({
    practiceLibrary,
    onModLaidOut: (mod) => recordPracticeMod(userData, mod),
    folder: join(userData, 'service'),
    streamPageDir: join(buildDir, 'stream-page'),
    onMail: printMail,
  }).catch(explainTakenPort);
  return localService.origin;
}

function opened(): void {
  console.log(`· Kelvori ${version} is open in ${runtime.name}${hasDisplay ? '' : ', without a display'}.`);
  if (!hasDisplay) console.log('· It needs a desktop to be seen and used; Ctrl+C ends it.');
  else if (logIn) console.log(`· Log in with ${logIn}`);
}

async function run(): Promise<void> {
  let exitCode = 0;
  try {
    const hasRun = await runApplication({
      runtime,
      version,
      args: process.argv,
      openService,
      launcherDir: join(buildDir, 'launcher'),
      bridgeDir: join(buildDir, 'bridge'),
      launcherUrl: process.env.KVR_DEV_LAUNCHER_URL,
      print: createTerminalLog(console.log, Boolean(process.env.KELVORI_VERBOSE)),
      opened,
    });
    if (!hasRun) console.log('· Kelvori is open already.');
  } catch (error) {
    console.error(errorText(error));
    exitCode = 1;
  }
  await localService?.stop();
  await runtime.exit(exitCode);
}
// Not awaited: Electron becomes ready only when this file has been read to its end.
void run();
