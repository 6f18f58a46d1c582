// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { luckyCatalog } from '#shared/lucky/eligibility.ts';
import { DEFAULT_LUCKY_STYLE } from '#shared/lucky/style.ts';
import { ok } from '#shared/result.ts';
import { CommandForm } from './command-form.tsx';
import { createLuckyCommandEntry } from './entries.ts';

// Renders the form for a wheel entry in the orbit design and checks the hint under the stream
// name, which is built from the command's own name.
test('the hint shows a name whole that the stream breaks between two lines', async () => {
  const command: GameCommand = {
    id: 'c',
    gameId: 'game',
    code: 'home',
    name: 'Send everybody home',
    enabled: true,
  };
  renderPage(
    <CommandForm
      place={{ kind: 'wheel', gameId: 'game' }}
      entry={createLuckyCommandEntry(command)}
      catalog={luckyCatalog('game', 'unity', [command])}
      style={{ ...DEFAULT_LUCKY_STYLE.wheel, design: 'orbit' }}
      fraction={undefined}
      onSave={vi.fn()}
      onClose={vi.fn()}
    />,
    { api: { getGameCommands: async () => ok([command]), getUserAudio: async () => ok([]) } },
  );
  // Given a string, findByText matches an element's full text, so a break mark left inside the
  // name would make this fail. That ties the test to the withoutMarks call in CommandForm.
  expect(await screen.findByText('On stream: Send everybody home')).toBeTruthy();
});
