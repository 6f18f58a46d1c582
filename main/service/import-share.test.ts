import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import type { MappingSharePreview } from '#shared/rules/mapping-share.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { importShare } from './import-share.ts';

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
  return importShare(
    {
      lookUp: async () => ok(preview),
      list: async () => ok([...stored]),
      async send() {
        if (stores) stored.push(...SHARED);
        return failure ?? ok({ gameId: 'rally', mappings: SHARED, countryWarning: null });
      },
      disable: async (id) => (id === stuckId ? fail('DB_ERROR', 'No') : ok({ ...rule(id), enabled: false })),
    },
    { code: 'ABCD-EFGH', mode: 'merge' },
  );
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
