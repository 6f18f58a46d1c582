import { expect, test } from 'vitest';
import { createHostedGameBridge } from './hosted-game.ts';

test('what comes before the game listens is kept for it, the newest 200', async () => {
  const listeners = new Set<(payload: unknown) => void>();
  const { onLiveEvent } = createHostedGameBridge({
    subscribe(_channel, listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  });
  const send = (event: number) => {
    for (const listener of [...listeners]) listener(event);
  };
  for (let event = 1; event <= 201; event++) send(event);
  const heard: unknown[] = [];
  const stop = onLiveEvent((event) => void heard.push(event));
  await null;
  send(202);
  expect(heard).toEqual(Array.from({ length: 201 }, (_, index) => index + 2));
  stop();
  send(203);
  onLiveEvent((event) => void heard.push(event));
  expect(heard).toHaveLength(201);
});
