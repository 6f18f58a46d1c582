import type { DataTag, QueryKey } from '@tanstack/react-query';
import { hashKey } from '@tanstack/react-query';
import type { Change, New } from '#shared/channels/records.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { ok } from '#shared/result.ts';
import type { Answer } from '../ipc-error.ts';
import { isTransient, unwrapIpc } from '../ipc-error.ts';
import { accountForgotten } from '../sign-in.ts';
import { sentOnce } from './lanes.ts';
import { recordWrite, useRecordWrite } from './record-write.ts';

interface RuleList<Rule, Cached> {
  /** The `queryKey` of the answer that holds the rules. */
  key: DataTag<QueryKey, Cached, Error>;
  /** Changes the rules within that answer. */
  edit(cached: NoInfer<Cached>, change: (rules: Rule[]) => Rule[]): NoInfer<Cached>;
  rules(cached: NoInfer<Cached>): Rule[];
  read(): Promise<Answer<NoInfer<Cached>>>;
  create(rule: New<Rule>): Promise<Answer<Rule>>;
  update(change: Change<Rule>): Promise<Answer<Rule>>;
  remove(id: string): Promise<Answer<unknown>>;
  /** What shows of a change before the answer. */
  optimistic?(rule: Rule, change: Change<Rule>): Rule;
  /** What to read again after a success. */
  stale?(): QueryKey[];
}

export interface RuleWrites<Rule> {
  /**
   * After a lost answer, the next try takes over what arrived. The same rule counts as the next try, and so does
   * whatever comes from the same `form`.
   */
  create(rule: New<Rule>, form?: string): Promise<Rule>;
  update(change: Change<Rule>): Promise<Rule>;
  remove(id: string): Promise<unknown>;
}

/** Replaces the record of the same id, or appends it. */
export const put = <T extends { id: string }>(list: T[], record: T): T[] =>
  list.some(({ id }) => id === record.id)
    ? list.map((other) => (other.id === record.id ? record : other))
    : [...list, record];

/** Whether a stored rule may be what was sent: the service fills in what wasn't, and writes some defaults as null. */
const isSent = (stored: object, sent: object): boolean =>
  Object.entries(sent).every(([field, value]) => {
    const kept: unknown = Reflect.get(stored, field);
    return value == null || kept == null || kept === value;
  });

/** The `recordWrite`s of a cached list of rules. One rule's changes go out in order, different rules' side by side. */
export function ruleWrites<Rule extends { id: string; platform?: LivePlatform }, Cached = Rule[]>(
  list: RuleList<Rule, Cached>,
): RuleWrites<Rule> {
  const { key, edit, optimistic = (rule) => rule, stale } = list;
  const laneOf = (id: string) => hashKey([...key, id]);
  /** Finds what arrived of a create without an answer, by the form that sent it. */
  const lost = new Map<string, (rule: Rule) => boolean>();
  accountForgotten.on(() => lost.clear());

  async function createOnce(rule: New<Rule>, form: string, stored: Cached | undefined): Promise<Rule> {
    const isLost = lost.get(form);
    const arrived = isLost && list.rules(unwrapIpc(await list.read())).find(isLost);
    if (arrived) {
      lost.set(form, ({ id }) => id === arrived.id);
      const { platform: _, ...fields } = rule;
      // Also when nothing differs: the running stream may have read its rules before this one arrived.
      return unwrapIpc(await list.update({ ...fields, id: arrived.id } as Change<Rule>));
    }
    try {
      return unwrapIpc(await list.create(rule));
    } catch (error) {
      if (stored && isTransient(error)) {
        const known = new Set(list.rules(stored).map(({ id }) => id));
        lost.set(form, (other) => !known.has(other.id) && isSent(other, rule));
      }
      throw error;
    }
  }

  const create = recordWrite({
    key: (_: { rule: New<Rule>; form: string }) => key,
    async send({ rule, form }, stored) {
      const created = await createOnce(rule, form, stored);
      lost.delete(form);
      return ok(created);
    },
    answered: (cached, created) => edit(cached, (rules) => put(rules, created)),
    stale,
  });

  return {
    create: (rule, form = hashKey([rule])) => create({ rule, form }),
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
export function useRuleWrites<Rule>({ create, update, remove }: RuleWrites<Rule>): RuleWrites<Rule> {
  const { mutateAsync } = useRecordWrite(
    ({ rule, form }: { rule: New<Rule>; form?: string }) => create(rule, form),
    OWN_ERRORS,
  );
  return {
    create: (rule, form) => mutateAsync({ rule, form }),
    update: useRecordWrite(update, OWN_ERRORS).mutateAsync,
    remove: useRecordWrite(remove).mutateAsync,
  };
}
