/*
 * Checks how a logged activity is traced back to the rules behind it. Each case turns its rules
 * into rows with `lookupRows`, reads a label back with `parseActivity` and hands both to
 * `firedFor`. The first table covers which rules match and how often their command counts, the
 * second when a reported failure makes that count unknown.
 */
import { expect, test } from 'vitest';
import { t, tCatalog } from '#launcher/kit/text.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { activityLabel as label, parseActivity } from '#shared/live/activity-labels.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { firedFor, lookupRows } from './fired.ts';

/**
 * `lookupRows` drops the disabled command, so a rule that sends `off` still gets a row, but one
 * with an empty name.
 */
const commands = [
  partial<GameCommand>({ id: 'gulls', code: 'gulls', name: 'Gulls', enabled: true }),
  partial<GameCommand>({ id: 'rain', code: 'rain', name: 'Rain', enabled: true }),
  partial<GameCommand>({ id: 'off', name: 'Off', enabled: false }),
];
/**
 * Both codes end up in the row, so a failure of either one makes the count unknown.
 */
const eventPool = partial<NonNullable<TriggerMapping['eventPool']>>({
  pick: 1,
  events: [{ commandId: 'gulls' }, { commandId: 'rain' }],
});
const gulls = (count: number | null, more = 0) => ({ name: 'Gulls', more, count });
// Some platforms name a gift after its amount.
const ROSES = label.gift('ana', 'Rose 500', 5);

// In the combo, both rules match: 5 gifts times the first rule's recurrence of 2 make 10, and the
// other rule is the 1 in `more`. Likes count 1 despite a recurrence of 3, and `more` stays 0
// though two rules ask for 30. The scare's rule would match, so its null has to come from
// `parseActivity`.
test.each<[string, string, string, Partial<TriggerMapping>[], unknown]>([
  ['a combo counts by the first rule', 'gift', ROSES, [{ recurrence: 2 }, { giftId: 'rose' }], gulls(10, 1)],
  ['another gift', 'gift', ROSES, [{ giftId: 'gone' }], 'none'],
  ['a disabled rule', 'gift', ROSES, [{ enabled: false }], 'none'],
  ['a rule that only plays a sound', 'gift', ROSES, [{ commandId: undefined }], null],
  ['a command that is switched off', 'gift', ROSES, [{ commandId: 'off' }, {}], gulls(5)],
  ['a random event', 'gift', ROSES, [{ eventPool }], { name: 'random · 1 of 2', more: 0, count: 5 }],
  [
    'likes',
    'like',
    label.like('ana', 30),
    [{ commandId: 'rain' }, { likesRequired: 30, recurrence: 3 }, { likesRequired: 30 }],
    gulls(1),
  ],
  ['a follow', 'follower', label.follow('ana'), [{ recurrence: 3 }], gulls(3)],
  ['a scare', 'follower', label.scare(label.follow('ana')), [{}], null],
])('%s', (_, trigger, line, rules, expected) => {
  // The case's own fields are spread last, so that an explicit `commandId: undefined` replaces the
  // default `gulls`.
  const mappings = rules.map(
    (rule) =>
      ({
        ...partial<TriggerMapping>({ enabled: true, commandId: 'gulls' }),
        trigger,
        ...rule,
      }) as TriggerMapping,
  );
  const rows = lookupRows({ mappings, commands, isKeyboard: false }, { t, tCatalog, drawsAtRandom: true });
  const action = parseActivity({ trigger, label: line });
  expect(action && firedFor({ trigger, giftId: 'rose' }, action, rows)).toEqual(expected);
});

// A failure counts up to 25,000 ms after the rule's delay. So 90,700 ms is still in time with a
// delay of 90,000, while 60,000 ms without one is too late and the 5 stands.
test.each<[string, string, number, Partial<TriggerMapping>, number | null]>([
  ['right after it', 'gulls', 700, {}, null],
  ['after the delay of its rule', 'gulls', 90_700, { delayMs: 90_000 }, null],
  ['among random events', 'rain', 700, { eventPool }, null],
  ['for a later gift', 'gulls', 60_000, {}, 5],
  ['of another rule', 'rain', 700, {}, 5],
])('a command that fails %s', (_, code, afterMs, rule, count) => {
  const mapping = partial<TriggerMapping>({ enabled: true, trigger: 'gift', commandId: 'gulls', ...rule });
  const rows = lookupRows(
    { mappings: [mapping], commands, isKeyboard: false },
    { t, tCatalog, drawsAtRandom: true },
  );
  const action = parseActivity({ trigger: 'gift', label: ROSES });
  const entry = { trigger: 'gift', failures: new Map([[code, afterMs]]) };
  expect(action && firedFor(entry, action, rows)).toMatchObject({ count });
});
