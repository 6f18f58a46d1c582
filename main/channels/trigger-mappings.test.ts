/*
 * Goes live on a test desk with two rules, edits them through the channels and looks at what the
 * session then holds. Service answers are given by method and path, so each test sets only those
 * it needs. The tests cover single edits, rules with an event pool, and reordering for the live
 * game and another one.
 */
import { expect, test } from 'vitest';
import { ok } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { Answers } from '../live/go-live/testing/go-live-desk.ts';
import { goLiveDesk } from '../live/go-live/testing/go-live-desk.ts';
import { triggerMappingChannels } from './trigger-mappings.ts';

const PATH = '/api/user-trigger-mappings';
const rule = (id: string, gameId = 'game-a', more: Partial<TriggerMapping> = {}) =>
  ({ id, gameId, enabled: true, trigger: 'follower', ...more }) as TriggerMapping;

/** Live with the rules r1 and r2. `refresh` does nothing, so only the channels change the live rules. */
async function liveRules(answers: Answers = {}) {
  // The test's own answers are spread last, so they can also replace the default list.
  const desk = goLiveDesk({
    answers: { [`GET ${PATH}`]: ok({ mappings: [rule('r1'), rule('r2')] }), ...answers },
  });
  await desk.goLive('game-a');
  let live: readonly string[] = [];
  const { manager, service } = desk;
  // Only `refresh` is replaced; the other members, such as `mark` and `take`, are still the
  // desk's.
  const liveMappings = { ...desk.lists.mappings, refresh: () => {} };
  // Looks at the live rules by way of a patch that returns the same list and so changes nothing. A
  // rule with a volume shows it, as in `r1 at 0.5`.
  const ids = () => {
    manager.patchMappings((mappings) => {
      live = mappings.map(({ id, volume }) => (volume === undefined ? id : `${id} at ${volume}`));
      return mappings;
    });
    return live;
  };
  return { ...desk, ids, channels: triggerMappingChannels({ service, manager, liveMappings }) };
}

test('the next event follows an edit, before the list has been read again', async () => {
  let stored = rule('r3');
  const { channels, ids } = await liveRules({
    // These answers are functions, so they return what `stored` holds when the request is made,
    // not its first value.
    [`POST ${PATH}`]: () => ok({ mapping: stored }),
    [`PATCH ${PATH}/r1`]: () => ok({ mapping: stored }),
  });
  await channels.CREATE_TRIGGER_MAPPING({ trigger: 'follower' });
  expect(ids()).toEqual(['r1', 'r2', 'r3']);
  stored = rule('r1', 'game-a', { volume: 0.5 });
  await channels.UPDATE_TRIGGER_MAPPING({ id: 'r1', volume: 0.5 });
  // Nothing is prepared for this deletion in the test's own answers; the desk supplies it.
  await channels.DELETE_TRIGGER_MAPPING('r2');
  expect(ids()).toEqual(['r1 at 0.5', 'r3']);
  // The service stores this rule, but it belongs to another game than the live one, so the live
  // list stays as it was.
  stored = rule('r4', 'game-b');
  await channels.CREATE_TRIGGER_MAPPING({ gameId: 'game-b' });
  expect(ids()).toEqual(['r1 at 0.5', 'r3']);
});

test('a rule with a pool carries the first event as its own, and its id goes into the path', async () => {
  const bodies: unknown[] = [];
  const { channels } = await liveRules({
    [`PATCH ${PATH}/r1`]: (body) => {
      bodies.push(body);
      return ok({ mapping: rule('r1') });
    },
  });
  const events = ['storm', 'calm'].map((commandId) => ({ commandId, commandParams: null, weight: 1 }));
  const eventPool = { pick: 1, weighted: false, events };
  await channels.UPDATE_TRIGGER_MAPPING({ id: 'r1', commandId: 'rain', eventPool });
  // The command `rain` has given way to `storm`, the first event of the pool, and the id is gone
  // from the body.
  expect(bodies).toEqual([{ commandId: 'storm', commandParams: null, eventPool }]);
});

test('a new order counts for the live game only', async () => {
  const { channels, ids } = await liveRules({
    [`POST ${PATH}/reorder`]: ok({ mappings: [rule('r2'), rule('r1')] }),
  });
  const order = { platform: 'tiktok', orderedIds: ['r2', 'r1'] } as const;
  // The service gives the same new order, r2 before r1, to both calls. Only the comparison of
  // games can therefore keep the live list unchanged here.
  await channels.REORDER_TRIGGER_MAPPINGS({ gameId: 'game-b', ...order, orderedIds: [] });
  expect(ids()).toEqual(['r1', 'r2']);
  await channels.REORDER_TRIGGER_MAPPINGS({ gameId: 'game-a', ...order, orderedIds: ['r2', 'r1'] });
  expect(ids()).toEqual(['r2', 'r1']);
});
