import type { DataTag, QueryKey } from '@tanstack/react-query';
import { hashKey } from '@tanstack/react-query';
import type { Change, New } from '#shared/channels/records.ts';
import type { Answer } from '../ipc-error.ts';
import { sentOnce } from './lanes.ts';
import { recordWrite, useRecordWrite } from './record-write.ts';

interface RuleList<Rule, Cached> {
  /** The `queryKey` of the answer that holds the rules. */
  key: DataTag<QueryKey, Cached, Error>;
  /** Changes the rules within that answer. */
  edit(cached: NoInfer<Cached>, change: (rules: Rule[]) => Rule[]): NoInfer<Cached>;
  create(rule: New<Rule>): Promise<Answer<Rule>>;
  update(change: Change<Rule>): Promise<Answer<Rule>>;
  remove(id: string): Promise<Answer<unknown>>;
  /** What shows of a change before the answer. */
  optimistic?(rule: Rule, change: Change<Rule>): Rule;
  /** What to read again after a success. */
  stale?(): QueryKey[];
}

export interface RuleWrites<Rule> {
  create(rule: New<Rule>): Promise<Rule>;
  update(change: Change<Rule>): Promise<Rule>;
  remove(id: string): Promise<unknown>;
}

/** Replaces the record of the same id, or appends it. */
export const put = <T extends { id: string }>(list: T[], record: T): T[] =>
  list.some(({ id }) => id === record.id)
    ? list.map((other) => (other.id === record.id ? record : other))
    : [...list, record];

/** The `recordWrite`s of a cached list of rules. One rule's changes go out in order, different rules' side by side. */
export function ruleWrites<Rule extends { id: string }, Cached = Rule[]>(
  list: RuleList<Rule, Cached>,
): RuleWrites<Rule> {
  const { key, edit, optimistic = (rule) => rule, stale } = list;
  const laneOf = (id: string) => hashKey([...key, id]);
  return {
    create: recordWrite({
      key: (_rule: New<Rule>) => key,
      send: (rule) => list.create(rule),
      answered: (cached, created) => edit(cached, (rules) => put(rules, created)),
      stale,
    }),
    update: recordWrite({
      key: (_change: Change<Rule>) => key,
      lane: ({ id }) => laneOf(id),
      send: (change) => list.update(change),
      optimistic: (cached, change) =>
        edit(cached, (rules) =>
          rules.map((rule) => (rule.id === change.id ? optimistic(rule, change) : rule)),
        ),
      // Never appends: a late answer must not bring a deleted rule back.
      answered: (cached, updated) =>
        edit(cached, (rules) => rules.map((rule) => (rule.id === updated.id ? updated : rule))),
      stale,
    }),
    remove: sentOnce(
      recordWrite({
        key: (_id: string) => key,
        lane: laneOf,
        send: (id) => list.remove(id),
        answered: (cached, _, removed) => edit(cached, (rules) => rules.filter(({ id }) => id !== removed)),
        stale,
      }),
    ),
  };
}

const OWN_ERRORS = { showsOwnErrors: true };

/** For a page. `create` and `update` leave their failure to the caller; `remove` shows the general toast. */
export const useRuleWrites = <Rule>({ create, update, remove }: RuleWrites<Rule>): RuleWrites<Rule> => ({
  create: useRecordWrite(create, OWN_ERRORS).mutateAsync,
  update: useRecordWrite(update, OWN_ERRORS).mutateAsync,
  remove: useRecordWrite(remove).mutateAsync,
});
