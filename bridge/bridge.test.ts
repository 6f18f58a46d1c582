import { expect, test } from 'vitest';
import { createBridge } from './bridge.ts';

test('a channel without a method stays out of the interface’s reach', () => {
  const asked: string[] = [];
  const api = createBridge({
    async request(channel) {
      asked.push(channel);
    },
    notice: () => {},
    subscribe: () => () => {},
  });
  for (const method of Object.values(api)) (method as (argument: unknown) => unknown)(() => {});
  expect(asked).toContain('app:get-version');
  expect(asked).not.toContain('update:check');
});
