// @vitest-environment happy-dom
import { queryOptions } from '@tanstack/react-query';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { done } from '#launcher/testing/fixtures.ts';
import { fail, ok } from '#shared/result.ts';
import { queryClient } from '../query-client.ts';
import { ruleWrites } from './rule-writes.ts';
import { heldWrites, pass } from './testing/held-writes.ts';

// Checks the writes of a cached rule list against small in-memory services. One test holds the
// answers back to see which changes wait for each other. The others lose the answer to a create,
// try again, and compare what the service stored with what was asked for, since a wrong guess
// shows up there as a duplicate, a missing rule or an overwritten one.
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
    rules: (list) => list.rules,
    read: async () => ok({ rules: [] }),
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
  // "a horn" waits for "a bell" because both are in the lane of rule a, and the removal of b waits
  // behind "b drum" in the same way.
  expect(service.sent).toEqual(['a bell', 'b drum']);
  await service.accept('b drum');
  await service.accept('a bell');
  await service.accept('a horn');
  expect(queryClient.getQueryData(queryKey)).toEqual({ rules: [{ id: 'a', sound: 'horn' }] });
});

type Sound = { id: string; sound: string; platform?: 'tiktok' };
const POP = { sound: 'pop', platform: 'tiktok' } as const;
const OLD = { ...POP, id: 'old' };
const LOST = fail('NETWORK_ERROR', 'No answer');
const soundsKey = queryOptions<Sound[]>({ queryKey: ['sounds'] }).queryKey;

/** The service has `there` from before; the window doesn't know of `elsewhere`, which came from another computer. */
function soundService({ there = [OLD], elsewhere = [] as Sound[] } = {}) {
  queryClient.setQueryData(soundsKey, there);
  const stored = [...there, ...elsewhere];
  // An empty `create` succeeds, "arrives" stores the rule but loses the answer, and "fails" stores
  // nothing. The caller gets the same error for the last two.
  const trouble = { create: '', read: false };
  const { create } = ruleWrites<Sound>({
    key: soundsKey,
    edit: (list, change) => change(list),
    rules: (list) => list,
    read: async () => (trouble.read ? LOST : ok([...stored])),
    async create(rule) {
      // The number is the count of stored rules before this one, so an id shows when it was made:
      // with `old` and `far` there, the next is "new 2".
      const made = { sound: '', ...rule, id: `new ${stored.length}` };
      if (trouble.create !== 'fails') stored.push(made);
      return trouble.create ? LOST : ok(made);
    },
    async update(change) {
      const rule = stored.find(({ id }) => id === change.id) as Sound;
      return ok(Object.assign(rule, change));
    },
    remove: async () => done,
  });
  return { create, trouble, sounds: () => stored.map(({ id, sound }) => `${id}: ${sound}`) };
}

test.each([
  ['is taken over', 'arrives', {}, POP, ['old: pop', 'new 1: pop']],
  [
    'takes over what the form has become',
    'arrives',
    {},
    { ...POP, sound: 'bell' },
    ['old: pop', 'new 1: bell'],
  ],
  ['is made if it never arrived', 'fails', {}, POP, ['old: pop', 'new 1: pop']],
  [
    'leaves alone what came from another computer',
    'fails',
    { elsewhere: [{ ...POP, id: 'far', sound: 'horn' }] },
    POP,
    ['old: pop', 'far: horn', 'new 2: pop'],
  ],
])('after a lost answer, the next try %s', async (_, fate, service, next, expected) => {
  const { create, trouble, sounds } = soundService(service);
  trouble.create = fate;
  await expect(create(POP, 'form')).rejects.toThrow();
  trouble.create = '';
  trouble.read = true;
  // The lookup for the lost rule fails here, so the try has to reject before it creates anything.
  // Otherwise "new 1" could end up stored twice.
  await expect(create(next, 'form')).rejects.toThrow();
  trouble.read = false;
  await create(next, 'form');
  expect(sounds()).toEqual(expected);
  // The list starts with `old` and gains the one rule that was taken over or made. `far` is stored
  // but not cached, so it doesn't count.
  expect(queryClient.getQueryData(soundsKey)).toHaveLength(2);
});

test('a copy is made as often as asked for, and another form takes nothing over', async () => {
  const { create, trouble, sounds } = soundService({ there: [] });
  trouble.create = 'arrives';
  await expect(create(POP)).rejects.toThrow();
  trouble.create = '';
  // Without a form, the rule's own hash stands in for it. Bell hashes differently from the lost
  // pop, so it is made anew as "new 1".
  await create({ ...POP, sound: 'bell' });
  // Takes over "new 0", which ends the search for it. The same call after this one therefore makes
  // "new 2".
  await create(POP);
  await create(POP);
  expect(sounds()).toEqual(['new 0: pop', 'new 1: bell', 'new 2: pop']);
});
