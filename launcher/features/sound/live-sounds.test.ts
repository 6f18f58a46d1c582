// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import type { LivePlayAudio } from '#shared/live/session.ts';
import type { SoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import { parseSoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import { setConfiguredAudioOutput } from './audio-output.ts';
import { createLiveSounds } from './live-sounds.ts';
import { FakeAudio } from './testing/fake-audio.ts';

vi.stubGlobal('Audio', FakeAudio);

beforeEach(() => {
  vi.useFakeTimers();
  FakeAudio.all = [];
  FakeAudio.startMs = 0;
});

/** The settings can be changed while it runs. */
function stream(chosen: Partial<SoundOverlapSettings>) {
  const settings = { ...parseSoundOverlapSettings({}), ...chosen };
  const hear = createLiveSounds(() => settings);
  const play = (name: string, sound: Partial<LivePlayAudio> = {}): FakeAudio | undefined => {
    const before = FakeAudio.all.length;
    const url = `https://files.example/${name}.mp3`;
    hear({ url, volume: 1, source: 'game-mapping', at: Date.now(), ...sound });
    return FakeAudio.all[before];
  };
  return { settings, play };
}

const playing = () =>
  FakeAudio.all
    .filter(({ isPlaying }) => isPlaying)
    .map(({ src }) => src.replace(/.*\/|\.mp3.*/g, ''))
    .join(' ');
const volumes = () => FakeAudio.all.filter(({ isPlaying }) => isPlaying).map(({ volume }) => volume);

test('only gift events wait for each other, and nothing plays that anybody could have changed on its way', () => {
  const { play } = stream({ mode: 'bouncer', bouncer_max: 1, bouncer_overflow: 'drop-new' });
  play('gift');
  play('second-gift');
  for (const source of ['soundboard', 'jumpscare', 'webhook'] as const) play(source, { source });
  play('unsafe', { source: 'soundboard', url: 'http://files.example/unsafe.mp3' });
  expect(playing()).toBe('gift soundboard jumpscare webhook');
});

test('before the settings are known every sound plays', () => {
  const hear = createLiveSounds(() => undefined);
  for (const name of ['a', 'b', 'c', 'd', 'e'])
    hear({ url: `https://a.example/${name}.mp3`, volume: 1, source: 'game-mapping', at: Date.now() });
  expect(playing()).toBe('a b c d e');
});

test('two rules for one gift play their file once, and the units of a combo each play it', async () => {
  const { play } = stream({ mode: 'off' });
  for (let unit = 0; unit < 4; unit++) {
    play('a');
    play('a', { source: 'soundboard', volume: 0.5 });
    await vi.advanceTimersByTimeAsync(100);
  }
  expect(playing()).toBe('a a a a');
});

test('after a standstill each file is heard once, and what is older than 5 s not at all', async () => {
  const { play } = stream({ mode: 'off' });
  const begun = Date.now();
  await vi.advanceTimersByTimeAsync(10_000);
  for (let second = 0; second < 10; second++) {
    for (const name of [second < 5 ? 'old' : 'a', 'b']) play(name, { at: begun + second * 1000 });
    await vi.advanceTimersByTimeAsync(2);
  }
  expect(playing()).toBe('a b');
});

test('the combos of many viewers side by side are heard throughout', async () => {
  const { play } = stream({ mode: 'off' });
  for (let gift = 0; gift < 30; gift++) {
    play('a');
    await vi.advanceTimersByTimeAsync(20);
  }
  expect(playing()).toBe('a a a a a a a a a a');
});

test.each(['loads slowly', 'fails once'])('a combo whose file %s does not begin all at once', async (how) => {
  const { play } = stream({ mode: 'off' });
  FakeAudio.startMs = 950;
  for (let unit = 0; unit < 12; unit++) {
    const audio = play('a');
    if (unit === 0 && how === 'fails once') audio?.fail();
    await vi.advanceTimersByTimeAsync(100);
  }
  expect(playing()).toBe('a a a');
});

test('a sound that was stopped before it began is heard the next time', async () => {
  const { play } = stream({ mode: 'bouncer', bouncer_max: 1 });
  FakeAudio.startMs = 400;
  for (const name of ['a', 'b', 'a']) {
    play(name);
    await vi.advanceTimersByTimeAsync(100);
  }
  expect(playing()).toBe('a');
});

test('a jump of the clock silences no sound, but one that loads for over a minute is too late', async () => {
  const { play } = stream({ mode: 'off' });
  play('a', { at: Date.now() - 3_600_000 });
  FakeAudio.startMs = 70_000;
  play('b');
  await vi.advanceTimersByTimeAsync(70_000);
  expect(playing()).toBe('a');
});

test('a sound that its mode holds back takes no other with it', () => {
  const { play } = stream({ mode: 'cooldown' });
  play('a');
  play('b');
  expect(play('b', { source: 'soundboard' })).toBeDefined();
});

test.each([
  ['too late', 0, ''],
  ['in time, which the page learns too late', 6, 'a'],
])('a sound whose player starts %s', async (_, position, heard) => {
  const { play } = stream({ mode: 'bouncer', bouncer_max: 1, bouncer_overflow: 'drop-new' });
  FakeAudio.startMs = 6000;
  const sound = play('a');
  if (sound) sound.currentTime = position;
  await vi.advanceTimersByTimeAsync(6000);
  expect(playing()).toBe(heard);
  expect(Boolean(play('next'))).toBe(!heard);
});

test('an element that has ended plays the same sound again, on the device that is chosen by then', async () => {
  const { play } = stream({ mode: 'off' });
  const first = play('a');
  await vi.advanceTimersByTimeAsync(100);
  first?.playToEnd();
  setConfiguredAudioOutput('headset');
  expect(play('a', { volume: 0.5 })).toBeUndefined();
  await vi.advanceTimersByTimeAsync(100);
  expect([first?.isPlaying, first?.sinkId, first?.volume]).toEqual([true, 'headset', 0.5]);
  first?.playToEnd();
  setConfiguredAudioOutput(null);
  expect(play('a')).toBeDefined();
  expect(play('b')).toBeDefined();
  expect(playing()).toBe('a b');
});

test.each<[Partial<SoundOverlapSettings>, string]>([
  [{}, 'a c'],
  [{ cooldown_scope: 'same-sound' }, 'a b c'],
  [{ cooldown_ms: 0 }, 'a a b c'],
])('with the cooldown %o, sounds within 600 ms are heard as "%s"', async (chosen, heard) => {
  const { play } = stream({ mode: 'cooldown', ...chosen });
  play('a');
  await vi.advanceTimersByTimeAsync(300);
  play('a');
  play('b');
  await vi.advanceTimersByTimeAsync(300);
  play('c');
  expect(playing()).toBe(heard);
});

test('the oldest sound makes room for a new one, and a lowered limit holds at once', async () => {
  const { play, settings } = stream({ mode: 'bouncer' });
  for (const name of ['a', 'b', 'c', 'd']) play(name);
  expect(playing()).toBe('a b c d');
  await vi.advanceTimersByTimeAsync(30);
  expect(playing()).toBe('b c d');
  settings.bouncer_max = 1;
  play('e');
  await vi.advanceTimersByTimeAsync(30);
  expect(playing()).toBe('e');
});

test('sounds that end, fail or stall leave their place to the next', async () => {
  const { play } = stream({ mode: 'bouncer', bouncer_overflow: 'drop-new' });
  const [a, b] = [play('a'), play('b'), play('stalled')];
  expect(play('d')).toBeUndefined();
  a?.playToEnd();
  b?.fail();
  const next = [play('e'), play('f')];
  expect(play('g')).toBeUndefined();
  for (let second = 0; second < 12; second++) {
    for (const audio of next) if (audio) audio.currentTime += 1;
    await vi.advanceTimersByTimeAsync(1000);
  }
  expect(play('h')).toBeDefined();
  expect(playing()).toMatch(/e f h$/);
});

test('a sound is low for as long as a higher one plays', () => {
  const { play } = stream({ mode: 'priority' });
  play('usual', { volume: 0.5 });
  play('usual-too', { priority: 50 });
  expect(volumes()).toEqual([0.5, 1]);
  const higher = play('higher', { priority: 80 });
  const highest = play('highest', { priority: 90 });
  expect(volumes()).toEqual([0.15, 0.3, 0.3, 1]);
  play('lowest', { priority: 20 });
  expect(volumes().at(-1)).toBe(0.3);
  higher?.playToEnd();
  expect(volumes()).toEqual([0.15, 0.3, 1, 0.3]);
  highest?.playToEnd();
  expect(volumes()).toEqual([0.5, 1, 0.3]);
});

test('where the streamer wants it, a sound is skipped while a higher one plays', () => {
  const { play } = stream({ mode: 'priority', priority_overlap: 'skip' });
  play('a', { priority: 50 });
  play('b', { priority: 80 });
  expect(play('low', { priority: 20 })).toBeUndefined();
  expect(play('middle', { priority: 60 })).toBeUndefined();
  expect(play('equal', { priority: 80 })).toBeDefined();
});
