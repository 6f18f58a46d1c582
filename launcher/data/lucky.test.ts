// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { Api } from '#launcher/testing/render-page.tsx';
import { stubApi } from '#launcher/testing/render-page.tsx';
import type { LuckyWidget } from '#shared/lucky/records.ts';
import { DEFAULT_LUCKY_STYLE } from '#shared/lucky/style.ts';
import { fail, ok } from '#shared/result.ts';
import { luckyOpts, updateLuckyWidget } from './lucky.ts';
import { queryClient } from './query-client.ts';

const STORED = partial<LuckyWidget>({ enabled: true, obsUrl: 'new', style: DEFAULT_LUCKY_STYLE.wheel });
const style = { ...STORED.style, title: 'Spin!' };
const cached = () => queryClient.getQueryData(luckyOpts.widgets.queryKey)?.widgets.wheel;

/** The switch and the look are sent side by side. */
async function sendBoth() {
  type Answer = Awaited<ReturnType<Api['updateLuckyWidget']>>;
  const [switching, look] = [deferred<Answer>(), deferred<Answer>()];
  const send = vi.fn<Api['updateLuckyWidget']>((change) => (change.style ? look : switching).promise);
  stubApi({ updateLuckyWidget: send });
  queryClient.setQueryData(luckyOpts.widgets.queryKey, { widgets: { wheel: STORED, cards: null } });
  const saved = updateLuckyWidget({ kind: 'wheel', style });
  const switched = updateLuckyWidget({ kind: 'wheel', enabled: false });
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2));
  return { switching, look, saved, switched };
}

test('a refused switch comes back alone', async () => {
  const { switching, look, saved, switched } = await sendBoth();
  look.resolve(ok({ ...STORED, style }));
  await saved;
  expect(cached()?.enabled).toBe(false);
  switching.resolve(fail('DB_ERROR', 'No'));
  await expect(switched).rejects.toThrow('No');
  expect(cached()).toEqual({ ...STORED, style });
});

test("the look's late answer brings back neither the switch nor a replaced link", async () => {
  const { switching, look, saved, switched } = await sendBoth();
  switching.resolve(ok({ ...STORED, enabled: false }));
  await switched;
  look.resolve(ok({ ...STORED, style, obsUrl: 'old' }));
  await saved;
  expect(cached()).toEqual({ ...STORED, style, enabled: false });
});
