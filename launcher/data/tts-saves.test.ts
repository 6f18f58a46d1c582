// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import { account, done } from '#launcher/testing/fixtures.ts';
import type { Api } from '#launcher/testing/render-page.tsx';
import { stubApi } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import { INITIAL_TTS_SETTINGS } from '#shared/tts/settings.ts';
import { authOpts } from './account.ts';
import { queryClient } from './query-client.ts';
import { isSignedIn } from './sign-in.ts';
import { ttsOpts } from './tts.ts';
import { saveTtsSettings } from './tts-saves.ts';

test('a change that an expired sign-in refused is saved by the next one, which goes on', async () => {
  type Answer = Awaited<ReturnType<Api['setTtsVolume']>>;
  const refusal = deferred<Answer>();
  const setTtsVolume = vi.fn<Api['setTtsVolume']>(() => refusal.promise);
  stubApi({ getMe: async () => ok(account('mira')), setTtsVolume });
  const signIn = () => queryClient.fetchQuery({ ...authOpts.me, staleTime: 0 });
  await signIn();
  queryClient.setQueryData(ttsOpts.settings.queryKey, INITIAL_TTS_SETTINGS);
  void saveTtsSettings({ volume: 0.4 });
  void saveTtsSettings({ volume: 0.3 });
  refusal.resolve(fail('UNAUTHORIZED', ''));
  await vi.waitFor(() => expect(isSignedIn()).toBe(false));

  setTtsVolume.mockClear().mockResolvedValue(done);
  await signIn();
  await vi.waitFor(() => expect(setTtsVolume.mock.calls).toEqual([[0.3]]));
  expect(isSignedIn()).toBe(true);
});
