// @vitest-environment happy-dom
import { act, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useRecentReads } from '#launcher/data/tts-reads.ts';
import { ttsSaves } from '#launcher/data/tts-saves.ts';
import { waitingToasts } from '#launcher/kit/toast/notify.ts';
import { deferred } from '#launcher/testing/deferred.ts';
import { done, liveStatus } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { push, renderPageHook } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import { INITIAL_TTS_SETTINGS } from '#shared/tts/settings.ts';
import { playClip } from './play-clip.ts';
import { removeOverride, UNDO_MS, undoRemove } from './removals.ts';
import { useTtsModel } from './use-tts-model.ts';
import { toggleOverride } from './use-viewers.ts';

// Stands in for playback with a promise that never settles, so a clip that starts counts as
// playing until a test ends it. The one test about a failing device overrides it for a single
// call.
vi.mock('./play-clip.ts', () => ({ playClip: vi.fn(() => new Promise(() => {})) }));

/**
 * What an api method resolves to, so that a deferred answer is typed like the real one.
 */
type Answer<M extends keyof Api> = Awaited<ReturnType<Api[M]>>;
const refused = fail('SERVER_ERROR', 'Not now');
const tavi = { id: 'v1', tiktokUsername: 'Tavi', voice: null, enabled: true };

// The toasts sit in a store outside React, so one test's message would still be there for the
// next. Clearing the mocks drops their recorded calls but keeps the never-settling playClip.
afterEach(() => {
  vi.useRealTimers();
  vi.clearAllMocks();
  waitingToasts.set([]);
});

/**
 * Renders the model with one viewer and the initial settings; stubs passed by a test are spread
 * last and win over these defaults. Read state through model(), which looks up the latest render,
 * since an object kept from an earlier render goes stale.
 */
async function openModel(api: ApiStubs) {
  const view = renderPageHook(useTtsModel, {
    api: {
      getTtsSettings: async () => ok(INITIAL_TTS_SETTINGS),
      getTtsUserOverrides: async () => ok([tavi]),
      ...api,
    },
  });
  // The expression is undefined until the settings are there and then becomes the list, so this
  // waits for both queries.
  await waitFor(() => expect(view.result.current.settings && view.result.current.viewers.list).toBeDefined());
  return { ...view, model: () => view.result.current };
}

test('Retry never sends a value that was taken back, and "off" doesn’t wait for an earlier save', async () => {
  const slow = deferred<Answer<'setTtsEnabled'>>();
  // The first call is refused at once; the later ones share one promise that stays open until the
  // test resolves it.
  const setTtsEnabled = vi.fn<Api['setTtsEnabled']>(() => slow.promise).mockResolvedValueOnce(refused);
  const { model } = await openModel({ setTtsEnabled });
  act(() => model().change({ enabled: true }));
  await waitFor(() => expect(ttsSaves.state.get().hasFailed).toBe(true));
  await act(async () => {
    model().change({ enabled: false });
    ttsSaves.retry();
    model().change({ enabled: true });
    model().change({ enabled: false });
  });
  // A Retry that resent the refused true would add a fifth entry. The last false is already here
  // while the earlier answers are still pending, which shows that it didn't queue behind them.
  expect(setTtsEnabled.mock.calls.flat()).toEqual([true, false, true, false]);
  slow.resolve(done);
  await waitFor(() => expect(ttsSaves.state.get().status).toBe('saved'));
  expect(setTtsEnabled).toHaveBeenCalledTimes(4);
});

test('two changes in one tick both stay, and what changes nothing isn’t sent', async () => {
  const setTtsAllowedUsers = vi.fn<Api['setTtsAllowedUsers']>(async () => done);
  const { model } = await openModel({ setTtsAllowedUsers });
  act(() => {
    model().change({ allowedUsers: 'fan_club' });
    // The level of 75 is expected back as 50, both in the settings and in what is sent.
    model().change({ fanClubMinLevel: 75, commandPrefix: '', blockedWords: [] });
  });
  await waitFor(() =>
    expect(model().settings).toMatchObject({ allowedUsers: 'fan_club', fanClubMinLevel: 50 }),
  );
  // One method carries both values, so the last call must combine the two changes. Had the second
  // change started from the settings as last rendered, it would have sent the old audience.
  expect(setTtsAllowedUsers).toHaveBeenLastCalledWith('fan_club', 50);
  await waitFor(() => expect(ttsSaves.state.get().status).toBe('saved'));
});

test('a removal can be undone until its delete is sent, and a refused one brings the viewer back', async () => {
  const answer = deferred<Answer<'deleteTtsUserOverride'>>();
  const deleteTtsUserOverride = vi.fn(() => answer.promise);
  const { model } = await openModel({ deleteTtsUserOverride });
  // Switched on only after openModel, whose waitFor needs real time to pass.
  vi.useFakeTimers();
  // The async variant lets promise callbacks run between timers, and act applies the renders they
  // cause.
  const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
  act(() => removeOverride(tavi.id));
  // One millisecond before the time is up an undo must still work. The full wait that follows
  // shows that the cancelled delete doesn't fire later.
  await pass(UNDO_MS - 1);
  act(() => undoRemove(tavi.id));
  await pass(UNDO_MS);
  expect(deleteTtsUserOverride).not.toHaveBeenCalled();

  act(() => removeOverride(tavi.id));
  await pass(UNDO_MS);
  // By now the delete is on its way, so this undo must change nothing: the count stays 0 until the
  // refusal arrives and brings it back to 1.
  act(() => undoRemove(tavi.id));
  expect(deleteTtsUserOverride).toHaveBeenCalledOnce();
  expect(model().viewers.count).toBe(0);
  answer.resolve(refused);
  await pass(1);
  expect(model().viewers.count).toBe(1);
  expect(waitingToasts.get()).toMatchObject([{ title: "Couldn't remove this viewer" }]);
});

test('a viewer who was just removed can be added again at once', async () => {
  // Plays the server's list: adding the name is a duplicate until the delete has been handled. The
  // test therefore fails if the form sends the new viewer before the pending removal is finished.
  let isListed = true;
  const { model } = await openModel({
    async deleteTtsUserOverride() {
      isListed = false;
      return done;
    },
    createTtsUserOverride: async (added) =>
      isListed ? fail('DUPLICATE', '') : ok({ ...tavi, ...added, id: 'v2' }),
  });
  act(() => {
    removeOverride(tavi.id);
    // Typed with extra signs, a trailing space and a small letter, so finding the removed "Tavi"
    // depends on tidying the name and ignoring case.
    model().viewers.editForm({ username: '@@tavi ' });
  });
  await act(() => model().viewers.submitForm());
  await waitFor(() => expect(model().viewers.list).toMatchObject([{ id: 'v2', tiktokUsername: 'tavi' }]));
  expect(model().viewers.form).toMatchObject({ username: '', error: null });
});

// Covers a full address with a query, full-width characters, an address without "@" and stray
// spaces. Undefined means that nothing may be sent.
test.each([
  ['https://www.tiktok.com/@na.me_1?lang=en', 'na.me_1'],
  ['＠ｍｉｒａ１', 'mira1'],
  ['twitch.tv/name', 'name'],
  [' @ name ', 'name'],
  ['ana bea cleo', undefined],
])('the pasted viewer "%s" is added as %s', async (username, added) => {
  const createTtsUserOverride = vi.fn<Api['createTtsUserOverride']>(async () => refused);
  const { model } = await openModel({ createTtsUserOverride });
  act(() => model().viewers.editForm({ username }));
  await act(() => model().viewers.submitForm());
  // A name with inner spaces makes no call, hence the optional access. The other names reach the
  // stub, and its refusal is what the form then shows.
  expect(createTtsUserOverride.mock.calls[0]?.[0].tiktokUsername).toBe(added);
  expect(model().viewers.form.error).toBe(added ? 'Not now' : 'No spaces in the username');
});

test('a refused switch goes back and names the viewer', async () => {
  const { model } = await openModel({ updateTtsUserOverride: async () => refused });
  // Called outside the hook, as it needs no React state. The list must end up equal to the
  // original viewer, still enabled.
  toggleOverride(tavi, false);
  await waitFor(() => expect(waitingToasts.get()).toMatchObject([{ title: "Couldn't change @Tavi" }]));
  await waitFor(() => expect(model().viewers.list).toEqual([tavi]));
});

test('speech that arrives after Stop, another preview or leaving is never played', async () => {
  const speech = deferred<Answer<'previewTts'>>();
  const { model, unmount } = await openModel({ previewTts: () => speech.promise });
  // The second "hero" stops the first, "feed" starts and "tester" replaces it, while the speech
  // for each is still pending. Unmounting then covers leaving, so the one late answer has no
  // preview left to play for.
  for (const key of ['hero', 'hero', 'feed', 'tester'])
    act(() => model().preview.toggle({ key, voice: 'any' }));
  expect(model().preview.playingKey).toBe('tester');
  unmount();
  await act(async () => speech.resolve(ok({ audioBase64: 'mp3' })));
  expect(playClip).not.toHaveBeenCalled();
});

test('a preview plays at the volume that is being dragged, and says when it can’t be played', async () => {
  const { model } = await openModel({ previewTts: async () => ok({ audioBase64: 'mp3' }) });
  vi.mocked(playClip).mockRejectedValueOnce(new Error('No device'));
  // Needs no act, because it writes a ref and causes no render. No volume is saved here, so 0.35
  // can reach playClip only through the drag.
  model().dragVolume(0.35);
  await act(async () => model().preview.play({ key: 'ch:any', voice: 'any', scope: 'chooser' }));
  expect(playClip).toHaveBeenCalledWith('mp3', 0.35, expect.anything());
  expect(model().preview).toMatchObject({ playingKey: null, error: { scope: 'chooser' } });
  // Errors belong to the scope that asked for the preview, and leaving that scope clears them.
  act(() => model().preview.leave('chooser'));
  expect(model().preview.error).toBeNull();
});

test('the newest 40 reads are known at the first visit, and last until the next stream begins', async () => {
  // Events are pushed before any component is rendered, so the reads must be collected without the
  // page being open.
  await push('onLiveStatus', liveStatus({ state: 'connected' }));
  for (let at = 1; at <= 41; at++)
    await push('onLiveEventLog', { trigger: 'chat', label: `TTS: ${at}`, timestamp: at });
  // Its label has the same prefix as a read, but the trigger isn't chat. If it were counted, the
  // newest text would not be "41".
  await push('onLiveEventLog', { trigger: 'gift', label: 'TTS: sent Rose', timestamp: 42 });
  // A dropped connection, its recovery and the end of the stream must keep the list. Only
  // "connecting", pushed at the end, empties it.
  for (const state of ['reconnecting', 'connected', 'disconnected'] as const) {
    await push('onLiveStatus', liveStatus({ state }));
  }
  const { result } = renderPageHook(useRecentReads);
  expect([result.current.length, result.current[0]?.text]).toEqual([40, '41']);
  await push('onLiveStatus', liveStatus({ state: 'connecting' }));
  await waitFor(() => expect(result.current).toEqual([]));
});
