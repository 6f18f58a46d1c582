import { expect, test, vi } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import type { MappingSharePreview } from '#shared/rules/mapping-share.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { createShareImport } from './import-share.ts';

const rule = (...keys: string[]): TriggerMapping => ({
  id: keys.join('+'),
  gameId: 'rally',
  trigger: 'follower',
  enabled: true,
  keyboardKeys: JSON.stringify(keys),
});
const SHARED = [rule('Meta', 'r'), rule('ctrl', 'shift', 'escape'), rule('alt', 'f4'), rule('ctrl', 'c')];
const preview: MappingSharePreview = {
  gameId: 'rally',
  gameName: 'Rally',
  sharerName: 'tavi',
  isOwn: false,
  counts: { total: 4, withAudio: 0 },
  countryWarning: null,
};

function importWith({ stores = true, failure = null as ApiResult<never> | null, stuckId = '' }) {
  const stored = [rule('meta', 'd')];
  return createShareImport({
    lookUp: async () => ok(preview),
    list: async () => ok([...stored]),
    async send() {
      if (stores) stored.push(...SHARED);
      return failure ?? ok({ gameId: 'rally', mappings: SHARED, countryWarning: null });
    },
    disable: async (id) => (id === stuckId ? fail('DB_ERROR', 'No') : ok({ ...rule(id), enabled: false })),
    markSignIn: () => () => true,
  })({ code: 'ABCD-EFGH', mode: 'merge' });
}
const lost = fail('NETWORK_ERROR', 'Lost');

test.each([
  ['an import', {}, [false, false, true, true], { disabled: 2, stillOn: 0 }],
  [
    'an import whose answer is lost',
    { failure: lost },
    [false, false, true, true],
    { disabled: 2, stillOn: 0 },
  ],
  ['a refused write', { stuckId: 'Meta+r' }, [true, false, true, true], { disabled: 1, stillOn: 1 }],
])('Windows shortcuts after %s', async (_, trouble, enabled, shortcuts) => {
  expect(await importWith(trouble)).toMatchObject(
    ok({ mappings: enabled.map((on) => ({ enabled: on })), shortcuts }),
  );
});

test('an import that never arrived stays a failure', async () => {
  expect(await importWith({ stores: false, failure: lost })).toEqual(lost);
});

test.each([
  ['what arrived is taken over', true, true, 1],
  ['what didn’t arrive is sent again', false, true, 2],
  ['another account gets its own', true, false, 2],
])('after an import that ended in an outage: %s', async (_, arrives, isSameAccount, sent) => {
  const stored = [rule('meta', 'd')];
  const send = vi.fn(async () => {
    if (arrives || send.mock.calls.length > 1) stored.push(...SHARED);
    return send.mock.calls.length > 1
      ? ok({ gameId: 'rally', mappings: SHARED, countryWarning: null })
      : lost;
  });
  const list = vi.fn(async () => (list.mock.calls.length === 2 ? lost : ok([...stored])));
  const add = createShareImport({
    lookUp: async () => ok(preview),
    list,
    send,
    disable: async (id) => ok({ ...rule(id), enabled: false }),
    markSignIn: () => () => isSameAccount,
  });
  const input = { code: 'ABCD-EFGH', mode: 'merge' } as const;
  expect(await add(input)).toEqual(lost);
  expect(await add(input)).toMatchObject({ data: { mappings: { length: 4 } } });
  expect(send).toHaveBeenCalledTimes(sent);
});
