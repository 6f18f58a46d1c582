import { expect, test, vi } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { settled } from '#shared/testing/virtual-clock.ts';
import { createRuleFamily } from './rule-family.ts';

function familyWith(answer: (call: string) => ApiResult | Promise<ApiResult>) {
  const asked: string[] = [];
  const ask = (method: string) => async (path: string) => {
    asked.push(`${method} ${path}`);
    return (await answer(`${method} ${path}`)) as ApiResult<never>;
  };
  const service = { post: ask('POST'), patch: ask('PATCH'), put: ask('PUT'), del: ask('DELETE') };
  const changed = vi.fn();
  return { asked, changed, rules: createRuleFamily({ service, path: '/rules', member: 'rule', changed }) };
}

test('a deletion waits for the update of its own record, and for no other', async () => {
  let release = (_: ApiResult) => {};
  const late = new Promise<ApiResult>((resolve) => {
    release = resolve;
  });
  const { asked, rules } = familyWith((call) => (call.startsWith('PATCH') ? late : ok({ success: true })));
  const writes = Promise.all([rules.update({ id: 'a' }), rules.delete('a'), rules.delete('b')]);
  await settled();
  expect(asked).toEqual(['PATCH /rules/a', 'DELETE /rules/b']);
  release(ok({ rule: { id: 'a' } }));
  await writes;
  expect(asked.at(-1)).toBe('DELETE /rules/a');
});

test.each([[{}], [[]], [null]])('a success that holds only %j is a server error', async (data) => {
  const { rules } = familyWith(() => ok(data));
  const answers = await Promise.all([rules.create({}), rules.update({ id: 'a' }), rules.delete('a')]);
  expect(answers).toMatchObject(Array(3).fill({ ok: false, code: 'SERVER_ERROR' }));
});

test.each([
  [fail('NETWORK_ERROR', 'No answer within 30 seconds'), 3],
  [fail('SERVER_ERROR', '502 Bad Gateway'), 3],
  [fail('VALIDATION_ERROR', 'Too long'), 0],
])('after %j the live session reads its rules again %i times', async (answer, times) => {
  const { rules, changed } = familyWith(() => answer);
  await Promise.all([rules.create({}), rules.update({ id: 'a' }), rules.delete('a')]);
  expect(changed).toHaveBeenCalledTimes(times);
});
