// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { mediaOpts } from '#launcher/data/media.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import { FakeAudio } from '../../sound/testing/fake-audio.ts';
import { usesOf } from './sound-uses.ts';
import { usePreviewPlayer } from './use-preview-player.ts';
import { useSoundUpload } from './use-sound-upload.ts';

const boom = { id: 'boom', url: 'https://x/boom.mp3', originalName: 'boom.MP3', sizeBytes: 3, createdAt: '' };
/**
 * Filled with zero bytes: the tests vary just the name and the length.
 */
const file = (name: string, size = 3) => new File([new Uint8Array(size)], name);

// A null `answer` marks a file that must be turned away before the service is asked. The film is a
// single byte over 20 × 1,048,576.
test.each([
  ['no sound', file('notes.flac'), null, "That file type isn't supported. Use MP3, WAV, OGG or WebM."],
  ['too large', file('film.webm', 20 * 1024 * 1024 + 1), null, 'File must be under 20 MB.'],
  [
    'sent to no service',
    file('a.mp3'),
    fail('NETWORK_ERROR', 'fetch failed'),
    'Upload failed. Please try again.',
  ],
  ['refused', file('a.mp3'), fail('LIMIT_REACHED', 'Your library is full.'), 'Your library is full.'],
])('a file that is %s gets a clear message', async (_, dropped, answer, text) => {
  // Null falls back to a successful upload, so a bad file that slipped through would leave no
  // error and fail the check on the text.
  const uploadAudioFile = vi.fn(async () => answer ?? ok(boom));
  const { result } = renderPageHook(() => useSoundUpload(), { api: { uploadAudioFile } });
  await act(() => result.current.drop([dropped]));
  expect(result.current.error).toBe(text);
  expect(uploadAudioFile).toHaveBeenCalledTimes(answer ? 1 : 0);
});

test('a sound is in the cached library by the time it is chosen, and a closed dialog is no failure', async () => {
  const cached = () => queryClient.getQueryData(mediaOpts.userAudio.queryKey);
  // Returns what the cache holds at the moment of the call, which lets the test prove that the
  // cache was filled before the callback ran.
  const onUploaded = vi.fn(cached);
  const { result } = renderPageHook(() => useSoundUpload({ onUploaded }), {
    api: {
      uploadAudioFile: async () => ok(boom),
      pickAndUploadAudio: async () => fail('CANCELLED', 'No file selected.'),
    },
  });
  // Starts from an empty library, so the `[boom]` seen later comes from the upload.
  queryClient.setQueryData(mediaOpts.userAudio.queryKey, []);
  // A closed dialog must also release the hook's running flag, or the drop that follows would
  // return null without uploading.
  await act(() => result.current.pick());
  expect(result.current.error).toBeNull();
  // Two files are dropped but one callback is expected, since `drop` takes the first file and
  // ignores the rest.
  await act(() => result.current.drop([file('boom.MP3'), file('ignored.mp3')]));
  expect(onUploaded).toHaveReturnedWith([boom]);
  expect(onUploaded).toHaveBeenCalledOnce();
});

test('one preview plays at a time across players, and an earlier one ends without a trace', () => {
  vi.stubGlobal('Audio', FakeAudio);
  // Two players in one component stand for two views of the same window; they share the module's
  // `stopAny`.
  const { result, unmount } = renderPageHook(() => [usePreviewPlayer(), usePreviewPlayer()] as const);
  const marks = () => result.current.map(({ playing }) => playing);
  act(() => result.current[0].toggle('a', 'a.mp3'));
  act(() => result.current[1].toggle('b', 'b.mp3'));
  // By now "a" was stopped by the other player and "b" by its own, so both ways of being replaced
  // are covered.
  act(() => result.current[1].toggle('c', 'c.mp3'));
  // Index 1 is the audio of "b", which "c" has replaced. Its late end must not clear the mark of
  // "c".
  act(() => FakeAudio.all[1]?.playToEnd());
  expect(marks()).toEqual([null, 'c']);
  expect(FakeAudio.all.map(({ isPlaying }) => isPlaying)).toEqual([false, false, true]);
  // Unmounting runs the hook's cleanup, which pauses "c", the one still playing.
  unmount();
  expect(FakeAudio.all[2]?.isPlaying).toBe(false);
});

test('uses are counted in the lists that are given, without games that have none', () => {
  const [plays, silent] = [{ audioUploadId: 'boom' }, { audioUploadId: null }];
  const games = [
    { gameId: 'a', name: 'A', mappings: [silent] },
    { gameId: 'b', name: 'B', mappings: [plays, plays] },
  ];
  // Jumpscares and webhooks weren't given, yet they come back as an empty list and 0 rather than
  // undefined.
  expect(usesOf('boom', { soundboard: [plays, silent], games })).toEqual({
    soundboard: [plays],
    jumpscares: [],
    games: [{ gameId: 'b', name: 'B', count: 2 }],
    webhooks: 0,
  });
});
