/*
 * Sends a gift from a viewer whose name is in mathematical script letters between stars, and
 * checks that the game's command gets it as Jane, without the stars and spaces.
 */
import { expect, test } from 'vitest';
import { startApp, until } from '../harness/app.ts';

test('a name in ornamental letters reaches the game as plain text', async () => {
  const { control, screen } = await startApp({ signedIn: true });
  await screen.press('Go LIVE');
  await screen.modConnected();
  const { commands } = control.mod('game-skyward-isles');
  control.relay.gift('Hand Hearts', {
    user: { id: '7', handle: 'jane', displayName: '★ 𝓙𝓪𝓷𝓮 ★', avatar: null },
  });
  const tamed = await until('the tamed friend', () => commands.find(({ code }) => code === 'tame_friend'));
  expect(tamed.params).toMatchObject({ name: 'Jane' });
});
