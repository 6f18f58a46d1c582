import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import { createEvents } from '../events.ts';
import type { Updater, UpdaterEvents } from '../runtime.ts';

/** What happens after the check: nothing is new, the download breaks off, or an installer comes that … */
const SCRIPTS = ['nothing', 'broken', 'installs', 'vanishes', 'refuses'] as const;

const VERSION = '99.0.0';
const STEP_MS = 100;
const STEPS = [0, 12.5, 40, 87.5];

/**
 * Plays the updater of an installed build, for those who look at its messages and for tests. It leaves the machine
 * alone: an "install" only starts the application again.
 */
export function createScriptedUpdater(name: string, clock: Clock, startAgain: () => void): Updater {
  const script = SCRIPTS.find((known) => known === name);
  if (!script) throw new Error(`KVR_DEV_UPDATER is one of ${SCRIPTS.join(', ')}`);
  const { on, emit } = createEvents<UpdaterEvents>();
  return {
    on,
    setFeed() {},
    async check() {
      emit('checking', undefined);
      await wait(clock, STEP_MS);
      if (script === 'nothing') return void emit('not-available', undefined);
      emit('available', { version: VERSION });
      for (const percent of STEPS) {
        await wait(clock, STEP_MS);
        emit('progress', { percent, bytesPerSecond: 4_000_000 });
      }
      if (script === 'broken') emit('error', { message: 'net::ERR_CONNECTION_RESET' });
      else emit('downloaded', { version: VERSION });
    },
    isReady: async () => script === 'installs' || script === 'refuses',
    quitAndInstall() {
      if (script === 'refuses') throw new Error('The installer could not be started.');
      startAgain();
    },
  };
}
