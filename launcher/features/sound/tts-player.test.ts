// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import type { TtsPlaybackIssue } from '#shared/tts/generation.ts';
import { FakeAudio } from './testing/fake-audio.ts';
import { createTtsPlayer } from './tts-player.ts';

vi.stubGlobal('Audio', FakeAudio);

beforeEach(() => {
  vi.useFakeTimers();
  FakeAudio.all = [];
});

function speaker() {
  const issues: TtsPlaybackIssue[] = [];
  const blocked: string[] = [];
  const player = createTtsPlayer({
    mayBegin: (text) => !blocked.includes(text),
    onIssue: (issue) => issues.push(issue),
  });
  const say = (text: string, gapMs = 1000) => player.enqueue({ audioBase64: text, text, volume: 0.8, gapMs });
  return { player, issues, say, blocked };
}
const spoken = () => FakeAudio.all.map(({ src }) => src.split(',')[1] ?? '');
const last = () => FakeAudio.all.at(-1) as FakeAudio;
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms);

test('clips never overlap, and keep the pause between them', async () => {
  const { say, issues } = speaker();
  for (const text of ['a', 'b']) say(text);
  expect(spoken()).toEqual(['a']);
  last().playToEnd();
  await wait(200);
  say('c');
  await wait(799);
  expect(spoken()).toEqual(['a']);
  await wait(1);
  expect(spoken()).toEqual(['a', 'b']);
  last().playToEnd();
  await wait(1000);
  last().playToEnd();
  await wait(5000);
  say('after a silence', 0);
  say('without a pause', 0);
  last().playToEnd();
  expect(spoken()).toEqual(['a', 'b', 'c', 'after a silence', 'without a pause']);
  expect(issues).toEqual([]);
});

test.each<[string, (audio: FakeAudio) => unknown, Partial<TtsPlaybackIssue>]>([
  ['stalls', () => wait(12_000), { reason: 'stalled' }],
  ['fails', (audio) => audio.fail(), { reason: 'media-error', detail: 'MediaError 4: Not found' }],
  ['is paused from outside', (audio) => audio.pause(), { reason: 'paused' }],
])('a clip that %s is skipped and told', async (_, spoil, issue) => {
  const { say, issues } = speaker();
  say('a');
  say('b');
  last().currentTime = 1.2344;
  await spoil(last());
  await wait(1000);
  expect(issues).toEqual([{ positionMs: 1234, queued: 1, ...issue }]);
  expect(spoken()).toEqual(['', 'b']);
});

test('a clip that may not start is skipped, and a long explanation cut', async () => {
  const issues: TtsPlaybackIssue[] = [];
  const player = createTtsPlayer({
    play: async () => {
      throw new DOMException('x'.repeat(500), 'NotAllowedError');
    },
    onIssue: (issue) => issues.push(issue),
  });
  player.enqueue({ audioBase64: 'a', text: 'a', volume: 1, gapMs: Number.NaN });
  await wait(0);
  expect(issues).toMatchObject([{ reason: 'play-rejected', positionMs: 0, queued: 0 }]);
  expect(issues[0]?.detail).toMatch(/^NotAllowedError: x{283}$/);
});

test('in a flood of messages the newest thirty wait', async () => {
  const { say } = speaker();
  for (let count = 0; count < 100; count++) say(String(count), 0);
  for (let count = 0; count < 100; count++) last().playToEnd();
  expect(spoken()).toEqual(['0', ...Array.from({ length: 30 }, (_, index) => String(70 + index))]);
});

test('what has waited for 20 s, or was blocked meanwhile, is never begun', async () => {
  const { say, blocked, issues } = speaker();
  say('a', 0);
  say('stale', 0);
  await wait(1000);
  for (const text of ['insult', 'b', 'c']) say(text, 0);
  for (let second = 0; second < 19; second++) {
    last().currentTime += 1;
    await wait(1000);
  }
  blocked.push('insult');
  last().playToEnd();
  expect(spoken()).toEqual(['a', 'b']);
  await wait(1000);
  last().playToEnd();
  expect(spoken()).toEqual(['a', 'b']);
  say('d', 0);
  expect(spoken()).toEqual(['a', 'b', 'd']);
  expect(issues).toEqual([]);
});

test('once disposed it is silent and tells nothing', async () => {
  const { player, say, issues } = speaker();
  say('a');
  say('b');
  player.dispose();
  say('c');
  await wait(20_000);
  expect(FakeAudio.all).toHaveLength(1);
  expect(last().isPlaying).toBe(false);
  expect(issues).toEqual([]);
});
