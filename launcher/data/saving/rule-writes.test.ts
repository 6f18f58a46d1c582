// @vitest-environment happy-dom
import { queryOptions } from '@tanstack/react-query';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { done } from '#launcher/testing/fixtures.ts';
import { ok } from '#shared/result.ts';
import { queryClient } from '../query-client.ts';
import { ruleWrites } from './rule-writes.ts';
import { heldWrites, pass } from './testing/held-writes.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("a rule's changes go out in order, beside another rule's, and none brings back a deleted rule", async () => {
  type Rule = { id: string; sound: string };
  const { queryKey } = queryOptions<{ rules: Rule[] }>({ queryKey: ['rules'] });
  queryClient.setQueryData(queryKey, { rules: ['a', 'b'].map((id) => ({ id, sound: 'pop' })) });
  const service = heldWrites<string>();
  const rules = ruleWrites<Rule, { rules: Rule[] }>({
    key: queryKey,
    edit: (list, change) => ({ rules: change(list.rules) }),
    create: async () => ok({ id: 'c', sound: 'pop' }),
    async update({ id, sound = '' }) {
      await service.send(`${id} ${sound}`);
      return ok({ id, sound });
    },
    remove: async () => done,
  });

  void rules.update({ id: 'a', sound: 'bell' });
  void rules.update({ id: 'a', sound: 'horn' });
  void rules.update({ id: 'b', sound: 'drum' });
  void rules.remove('b');
  await pass();
  expect(service.sent).toEqual(['a bell', 'b drum']);
  await service.accept('b drum');
  await service.accept('a bell');
  await service.accept('a horn');
  expect(queryClient.getQueryData(queryKey)).toEqual({ rules: [{ id: 'a', sound: 'horn' }] });
});
