/*
 * Drives the auto-updater with a fake updater, a virtual clock and recorded callbacks, so that
 * nothing is downloaded or installed and no real time is spent. Events raised with emit play the
 * part of the platform's updater, and the recorded calls and pushes are compared in order. The
 * refusal test sets up two processes in turn: the arguments that the first hands to relaunch
 * become part of the second's command line.
 */
import { expect, test } from 'vitest';
import { createEvents } from '#runtime/events.ts';
import type { Updater, UpdaterEvents } from '#runtime/runtime.ts';
import type { PushName } from '#shared/channels/table.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { createAutoUpdater } from './auto-updater.ts';

function setUp({ isPackaged = true, args = [] as readonly string[] } = {}) {
  const clock = virtualClock();
  const { on, emit } = createEvents<UpdaterEvents>();
  const calls: string[] = [];
  const pushed: [PushName, unknown][] = [];
  const updater: Updater = {
    on,
    setFeed: (url) => void calls.push(url),
    async check() {
      calls.push('check');
    },
    isReady: async () => true,
    quitAndInstall: () => void calls.push('install'),
    putOff() {},
  };
  let nextStart: readonly string[] = [];
  const updates = createAutoUpdater({
    runtime: {
      isPackaged,
      updater,
      relaunch(given = []) {
        nextStart = given;
        calls.push('start again');
      },
    },
    args,
    quit: () => void calls.push('quit'),
    push: (channel, payload) => void pushed.push([channel, payload]),
    log: () => {},
    clock,
  });
  updates.initAutoUpdater('https://service.example/api/updates');
  // Drops the feed address that initAutoUpdater has just recorded. The array is emptied in place
  // because the fakes above go on writing to the same one.
  calls.splice(0);
  // nextStart is handed out as a function because relaunch replaces the variable; its plain value
  // would stay the first, empty list.
  return { clock, emit, calls, pushed, updater, updates, nextStart: () => nextStart };
}

test('what the updater finds and downloads is kept and told', async () => {
  // An unpackaged application still makes the timed first check; being packaged matters only to a
  // check on request.
  const { clock, emit, calls, pushed, updates } = setUp({ isPackaged: false });
  await clock.advance(4999);
  expect(calls).toEqual([]);
  await clock.advance(1);
  expect(calls).toEqual(['check']);

  emit('checking', undefined);
  emit('error', { message: 'Offline' });
  expect(updates.getAutoUpdateState()).toMatchObject({
    phase: 'error',
    lastError: 'Offline',
    updateFailed: true,
  });
  emit('checking', undefined);
  emit('available', { version: '2.0.0' });
  // Both numbers must arrive as 0 in the push, not as NaN.
  emit('progress', { percent: Number.NaN, bytesPerSecond: Number.NaN });
  emit('progress', { percent: 40.5, bytesPerSecond: 9 });
  emit('downloaded', { version: '2.0.0' });
  expect(pushed).toEqual([
    ['AUTO_UPDATE_CHECKING', undefined],
    ['AUTO_UPDATE_ERROR', { message: 'Offline' }],
    ['AUTO_UPDATE_CHECKING', undefined],
    ['AUTO_UPDATE_AVAILABLE', { version: '2.0.0' }],
    ['AUTO_UPDATE_PROGRESS', { percent: 0, bytesPerSecond: 0 }],
    ['AUTO_UPDATE_PROGRESS', { percent: 40.5, bytesPerSecond: 9 }],
    ['AUTO_UPDATE_DOWNLOADED', { version: '2.0.0' }],
  ]);
  expect(updates.getAutoUpdateState()).toEqual({
    phase: 'downloaded',
    availableVersion: '2.0.0',
    downloadPercent: 100,
    lastError: null,
    downloadedVersion: '2.0.0',
    updateFailed: false,
    installRefused: false,
  });
});

test('a check on request never meets another one, nor a download', () => {
  const { emit, calls, updates } = setUp();
  const isChecked = () => {
    // Reading calls with splice also empties it, so each answer covers only the request just made.
    updates.checkForUpdatesNow();
    return calls.splice(0).length > 0;
  };
  expect(isChecked()).toBe(true);
  emit('checking', undefined);
  expect(isChecked()).toBe(false);
  emit('not-available', undefined);
  expect(isChecked()).toBe(true);
  emit('available', { version: '2.0.0' });
  expect(isChecked()).toBe(false);
  emit('error', { message: 'Cut off' });
  expect(isChecked()).toBe(true);
  // The later error moves the phase away from 'downloaded', yet a check stays blocked because the
  // downloaded version is still known.
  emit('downloaded', { version: '2.0.0' });
  emit('error', { message: 'Refused' });
  expect(isChecked()).toBe(false);
});

test('an installer that has vanished closes nothing, and is downloaded again', async () => {
  const { emit, calls, pushed, updater, updates } = setUp();
  emit('downloaded', { version: '2.0.0' });
  updater.isReady = async () => false;
  expect(await updates.quitAndInstall()).toMatchObject({ ok: false, code: 'UPDATE_NOT_READY' });
  // Does nothing, as the failed quitAndInstall never marked an installation as begun. The one
  // recorded check comes from quitAndInstall, which looks for the lost version again.
  await updates.installUpdate();
  expect(calls).toEqual(['check']);
  // The result reports it; a pushed error would announce a failed update.
  expect(pushed).toEqual([['AUTO_UPDATE_DOWNLOADED', { version: '2.0.0' }]]);
});

test('the start after a refusal tells it, and never downloads the same installer again', async () => {
  const refused = setUp();
  refused.updater.quitAndInstall = () => {
    throw new Error('Access denied');
  };
  // Has to come before installUpdate, which returns at once unless an installation was asked for.
  await refused.updates.quitAndInstall();
  await refused.updates.installUpdate();

  const { clock, calls, updates } = setUp({ args: ['app', ...refused.nextStart()] });
  expect(updates.getAutoUpdateState()).toMatchObject({ lastError: 'Access denied', installRefused: true });
  // Far beyond the 5000 ms of the first check, so an empty record shows that the timer was stopped
  // by the refusal as well as the request below.
  await clock.advance(60_000);
  updates.checkForUpdatesNow();
  expect(calls).toEqual([]);
});

// Each row holds a name, the expected calls and a change to the set-up. The refusing rows replace
// quitAndInstall with one that records nothing, so 'install' is absent from their lists.
test.each<[string, string[], (set: ReturnType<typeof setUp>) => void]>([
  ['does its work', ['quit', 'install'], () => {}],
  [
    'refuses at once',
    ['quit', 'start again'],
    ({ updater }) => {
      updater.quitAndInstall = () => {
        throw new Error('Access denied');
      };
    },
  ],
  [
    'refuses a moment later',
    ['quit', 'start again'],
    ({ updater, clock, emit }) => {
      // The call itself succeeds and the refusal follows as an event after 10 ms, well within the
      // 1500 ms that installUpdate waits.
      updater.quitAndInstall = () => void clock.after(10, () => emit('error', { message: 'Access denied' }));
    },
  ],
])('the installer %s after everything was closed', async (_, expected, prepare) => {
  const set = setUp();
  prepare(set);
  expect(await set.updates.quitAndInstall()).toMatchObject({ ok: true });
  expect(set.updates.isInstallingUpdate()).toBe(true);
  const installed = set.updates.installUpdate();
  // The whole waiting time is needed for the first row: without a refusal, only the end of the
  // wait lets installUpdate finish.
  await set.clock.advance(1500);
  await installed;
  expect(set.calls).toEqual(expected);
});
