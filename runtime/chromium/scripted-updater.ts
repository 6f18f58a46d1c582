import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import { createEvents } from '../events.ts';
import type { Updater, UpdaterEvents } from '../runtime.ts';

/**
 * What happens after the check: nothing is new, the download breaks off or stands still half-way, or an installer comes
 * that …
 */
const SCRIPTS = ['nothing', 'broken', 'stalls', 'installs', 'vanishes', 'refuses'] as const;

const VERSION = '99.0.0';
// Some seconds in all, so that its progress can be seen.
const STEP_MS = 100;
const STEPS = Array.from({ length: 40 }, (_, step) => step * 2.5);
const HALF_WAY = STEPS.length / 2;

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
      for (const percent of script === 'stalls' ? STEPS.slice(0, HALF_WAY) : STEPS) {
        await wait(clock, STEP_MS);
        emit('progress', { percent, bytesPerSecond: 4_000_000 });
      }
      if (script === 'stalls') return;
      if (script === 'broken') emit('error', { message: 'net::ERR_CONNECTION_RESET' });
      else emit('downloaded', { version: VERSION });
    },
    isReady: async () => script === 'installs' || script === 'refuses',
    quitAndInstall() {
      if (script === 'refuses') throw new Error('The installer could not be started.');
      startAgain();
    },
    putOff() {},
  };
}
