/*
 * Turns the steps, states and error codes of a setup into the icons and translated texts that the
 * plan list and the progress view show. The functions keep no state: each takes `t` and the data
 * it words. Most choose from a table by key, while the status of an active step and the advice for
 * a failure go through ordered checks.
 */
import { plainWords } from '#launcher/data/error-words.ts';
import type { PopIconName } from '#launcher/kit/icons/popup-icons.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import type { McSetupPlan, McSetupStep, McSetupStepKey } from '#shared/minecraft/server.ts';
import { toMb } from '../minecraft-progress.ts';

/**
 * As a `Record` over all step keys, it stops compiling when a new key has no icon.
 */
export const STEP_ICON: Record<McSetupStepKey, PopIconName> = {
  java: 'bolt',
  server: 'server',
  plugin: 'gift',
  map: 'globe',
  via: 'refresh',
  serversDat: 'link',
};

/**
 * Works without a plan too: Java then gets its bare name and the server no version.
 */
export function stepTitle(t: Translate, key: McSetupStepKey, game: string, plan?: McSetupPlan): string {
  return {
    java: plan?.items.find((item) => item.key === 'java')?.label ?? 'Java',
    server: plan ? t('Minecraft server {version}', { version: plan.serverVersion }) : t('Minecraft server'),
    plugin: t('{game} game mode', { game }),
    map: t('{game} map', { game }),
    via: t('Any-version support'),
    serversDat: t('Add the server to your Minecraft list'),
  }[key];
}

export function stepNote(t: Translate, key: McSetupStepKey, plan: McSetupPlan): string | undefined {
  // Partial on purpose: a key without an entry gives undefined, and its row shows the title alone.
  const notes: Partial<Record<McSetupStepKey, string>> = {
    java: t('runs the server, kept inside Kelvori'),
    server: t('latest stable'),
    map: t('the world this game is played in'),
    via: t('join from 1.8 to {version}', { version: plan.serverVersion }),
  };
  return notes[key];
}

function activeStatus(t: Translate, step: McSetupStep, speed: number | undefined): string {
  const { busyRetryInSeconds, bytesDone = 0, bytesTotal, detail } = step;
  // Compared with undefined because 0 is a valid wait. It is shown as at least 1, so 0 reads
  // "retrying in 1 s".
  if (busyRetryInSeconds !== undefined)
    return t('Download server is busy, retrying in {count} s', { count: Math.max(1, busyRetryInSeconds) });
  // A missing total and a total of 0 are treated alike: no sizes, just the detail or a general
  // word.
  if (!bytesTotal) return detail ? plainWords({ message: detail }) : t('Working…');
  const sizes = { done: toMb(bytesDone), total: toMb(bytesTotal) };
  // Without a speed, or with 0, the rate is left out.
  return speed
    ? t('{done} of {total} MB · {speed} MB/s', { ...sizes, speed: toMb(speed) })
    : t('{done} of {total} MB', sizes);
}

/** `speed` is in bytes per second. */
export function stepStatus(t: Translate, step: McSetupStep, speed?: number): string {
  // Taken care of first, which leaves the table below with the four other states.
  if (step.state === 'active') return activeStatus(t, step, speed);
  return {
    done: t('Done'),
    skipped: step.detail ? plainWords({ message: step.detail }) : t('Not needed'),
    error: t('Failed'),
    waiting: t('Waiting'),
  }[step.state];
}

/**
 * Seconds up to 59, then minutes rounded up: 60 gives 1 min, 61 gives 2.
 */
export const timeLeft = (t: Translate, seconds: number): string =>
  seconds < 60
    ? t('About {count} s left', { count: seconds })
    : t('About {count} min left', { count: Math.ceil(seconds / 60) });

/**
 * Codes whose advice is to check the connection. A download that fails its checksum counts as one
 * of them.
 */
const NETWORK_CODES = ['DOWNLOAD_FAILED', 'RESOLVE_FAILED', 'CHECKSUM_MISMATCH', 'NETWORK_ERROR'];

export const isNetworkFailure = (code: string): boolean => NETWORK_CODES.includes(code);

/** What to do about a failed run. The connection is blamed only where it can be the cause. */
export function failureAdvice(t: Translate, code: string): string {
  // A busy server is no fault of the streamer's connection, so its code isn't in `NETWORK_CODES`
  // and has its own text here.
  if (code === 'DOWNLOAD_BUSY')
    return t(
      'The download servers are busy. Try again in a few minutes. Anything already downloaded is kept.',
    );
  if (code === 'DISK_FULL')
    return t('Free up some disk space and try again. Anything already downloaded is kept.');
  if (code === 'NOT_WRITABLE')
    return t("Kelvori can't write to the server's folder. Choose another one, or change its permissions.");
  // A code not known here gets no guess at the cause, just the note on what is kept.
  return isNetworkFailure(code)
    ? t('Check your internet connection and try again. Anything already downloaded is kept.')
    : t('Anything already downloaded is kept.');
}
