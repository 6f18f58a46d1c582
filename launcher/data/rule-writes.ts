/*
 * Turns the requests of one family of rules into mutations that keep its cached list in step. An
 * answer is unwrapped first, so a failure rejects to the caller and leaves the cache alone. A
 * success edits the list and then marks the family's queries stale, which brings in whatever else
 * the service changed.
 */
import type { QueryKey } from '@tanstack/react-query';
import { useMutation } from '@tanstack/react-query';
import type { Change, New } from '#shared/channels/records.ts';
import type { Answer } from './ipc-error.ts';
import { unwrapIpc } from './ipc-error.ts';
import { markStale } from './query.ts';

interface RuleFamily<Rule> {
  queryKey: QueryKey;
  create(rule: New<Rule>): Promise<Answer<Rule>>;
  update(change: Change<Rule>): Promise<Answer<Rule>>;
  remove(id: string): Promise<Answer<unknown>>;
  editCache(edit: (rules: Rule[]) => Rule[]): void;
}

/** `create` and `update` leave their failure to the caller; `remove` raises the general toast. */
export interface RuleWrites<Rule> {
  create(rule: New<Rule>): Promise<Rule>;
  update(change: Change<Rule>): Promise<Rule>;
  remove(id: string): Promise<unknown>;
}

const meta = { showsOwnErrors: true };

/** Each answer goes into the cached list at once, so that no editor opens on a rule as it was. */
export function useRuleWrites<Rule extends { id: string }>(family: RuleFamily<Rule>): RuleWrites<Rule> {
  // The edit comes first, so the answer is on show while the refetch is under way.
  function apply(edit: (rules: Rule[]) => Rule[]): void {
    family.editCache(edit);
    markStale(family.queryKey);
  }
  // A refetch may already have brought the new rule; checking its id keeps it from being listed
  // twice.
  const create = useMutation({
    mutationFn: async (rule: New<Rule>) => unwrapIpc(await family.create(rule)),
    onSuccess: (rule) =>
      apply((rules) => (rules.some(({ id }) => id === rule.id) ? rules : [...rules, rule])),
    meta,
  });
  const update = useMutation({
    mutationFn: async (change: Change<Rule>) => unwrapIpc(await family.update(change)),
    onSuccess: (rule) => apply((rules) => rules.map((other) => (other.id === rule.id ? rule : other))),
    meta,
  });
  // Has no `meta`, so its failure isn't marked as shown by the caller.
  const remove = useMutation({
    mutationFn: async (id: string) => unwrapIpc(await family.remove(id)),
    onSuccess: (_, id) => apply((rules) => rules.filter((rule) => rule.id !== id)),
  });
  return { create: create.mutateAsync, update: update.mutateAsync, remove: remove.mutateAsync };
}
