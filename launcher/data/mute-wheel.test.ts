// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import type { Api } from '#launcher/testing/render-page.tsx';
import { stubApi } from '#launcher/testing/render-page.tsx';
import { DEFAULT_MUTE_WHEEL_CONFIG } from '#shared/mute-wheel/config.ts';
import { ok } from '#shared/result.ts';
import { localizedMuteWords, muteWheelOpts, updateMuteWheel } from './mute-wheel.ts';
import { queryClient } from './query-client.ts';

test("only the write that creates the wheel brings the words along, and it keeps the streamer's own", async () => {
  // With exists false, the first write counts as the one that creates the wheel.
  const record = { enabled: false, exists: false, obsUrl: null, config: DEFAULT_MUTE_WHEEL_CONFIG };
  const send = vi.fn<Api['updateMuteWheel']>(async () => ok({ ...record, exists: true }));
  stubApi({ updateMuteWheel: send });
  queryClient.setQueryData(muteWheelOpts.record.queryKey, record);
  // Both are sent at once. The second waits for the answer to the first, which says exists: true,
  // and so goes out without words.
  await Promise.all([
    updateMuteWheel({ config: { style: { scale: 2, text: { mutedLabel: 'Hush' } } } }),
    updateMuteWheel({ enabled: true }),
  ]);
  // 'Hush' isn't the default label, so it replaces the translated one; the other four words stay
  // translated.
  expect(send.mock.calls.flat()).toEqual([
    { config: { style: { scale: 2, text: { ...localizedMuteWords(), mutedLabel: 'Hush' } } } },
    { enabled: true },
  ]);
});
