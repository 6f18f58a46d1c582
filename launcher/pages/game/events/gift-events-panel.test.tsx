// @vitest-environment happy-dom
import { screen, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { done } from '#launcher/testing/fixtures.ts';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { ok } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import { GiftEventsPanel } from './gift-events-panel.tsx';
import { useKeyboardSettings } from './use-keyboard-settings.ts';
import { useMappingsController } from './use-mappings-controller.ts';

/**
 * Shared by the tests in this document and never reset, so the "not called" check below also
 * relies on no earlier test deleting anything.
 */
const deleteTriggerMapping = vi.fn(async () => done);
const api = {
  getUserGames: async () => ok([]),
  getApiBaseUrl: async () => ({ url: 'https://service.example' }),
  getNicknameSettings: async () => ok({ normalizeNicknames: true, stripEmoji: true }),
  getTriggerMappings: async () => ok([]),
  deleteTriggerMapping,
} satisfies ApiStubs;

/**
 * Cast because only these three fields are filled in.
 */
const game = { id: 'isles', name: 'Isles', engine: 'unity' } as CatalogGame;
/**
 * The key matches the `commandId` that `rule` sets, so each row finds its command and its label
 * ends in "→ Gulls".
 */
const commandsById = new Map([
  ['gulls', { id: 'gulls', gameId: 'isles', code: 'gulls', name: 'Gulls', enabled: true }],
]);
const none = new Map();

/**
 * Runs the real keyboard and mappings hooks around stubbed data, so a click takes the same path
 * through the handlers as on the page.
 */
function Page({ mappings }: { mappings: TriggerMapping[] }) {
  const showActionError = () => {};
  const platform = 'tiktok';
  const keyboard = useKeyboardSettings({ game, platform, hasEvents: false });
  const ctl = {
    page: { game, platform },
    engine: { isKeyboard: false },
    data: { visibleMappings: mappings, giftsById: none, commandsById, audioUploadsById: none },
    keyboard,
    mappings: useMappingsController({
      game,
      liveGame: game,
      platform,
      commandsById,
      audioUploadsById: none,
      isKeyboard: false,
      keyboard,
      // Succeeds at once, which lets the tested row reach "Sent".
      sendGameCommand: async () => ({ success: true, message: '', resultCode: 0 }),
      showActionError,
    }),
    share: { importedIds: new Set() },
    live: { liveState: 'disconnected' },
  } as unknown as GamePageController;
  return <GiftEventsPanel ctl={ctl} onView={() => {}} />;
}
const show = (mappings: TriggerMapping[]) => <Page mappings={mappings} />;

/** Records each render of its row. */
function rule(id: string, rendered: string[] = []): TriggerMapping {
  // The id doubles as the chat command, so it is the text on the row that `rowOf` looks up.
  const fields = { id, gameId: 'isles', enabled: true, commandId: 'gulls', chatCommand: id };
  return {
    ...fields,
    trigger: 'chat_command',
    // `EventPill` reads this field whenever it renders, so the getter logs the row's id. Spreading
    // a rule into a new object would also trigger it and replace it with a plain value.
    get keyboardDurationMs() {
      rendered.push(id);
      return null;
    },
  };
}
/**
 * Matches the whole text, so "!n7" doesn't also find "!n70"; the queries then stay inside that
 * row.
 */
const rowOf = (id: string) => within(screen.getByText(id).closest('li') as HTMLElement);

test('among 200 gift events a test renders its own row again, and no other', async () => {
  const rendered: string[] = [];
  const mappings = Array.from({ length: 200 }, (_, index) => rule(`!n${index}`, rendered));
  renderPage(show(mappings), { api });
  // Emptied in place, because the getters hold this same array; the first render of all 200 rows
  // is thus left out.
  rendered.length = 0;
  await userEvent.click(rowOf('!n7').getByRole('button', { name: 'Test: !n7 → Gulls' }));
  await rowOf('!n7').findByText('Sent');
  // A set, since the row may render several times as its test state changes; only which rows
  // rendered matters.
  expect(new Set(rendered)).toEqual(new Set(['!n7']));
}, 30_000);

test('a deletion is asked about first, and the focus stays in the panel', async () => {
  const { rerender } = renderPage(show([rule('jump'), rule('!run')]), { api });
  await userEvent.click(rowOf('jump').getByRole('button', { name: /^Delete/ }));
  expect(document.activeElement?.textContent).toBe('Cancel');
  expect(screen.getByRole('alertdialog').textContent).toContain('jump → Gulls');
  await userEvent.keyboard('{Escape}');
  expect(deleteTriggerMapping).not.toHaveBeenCalled();
  // Escape closes the question and puts the focus back on the button that opened it. The Enter
  // below depends on that, as it presses this button again.
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Delete jump → Gulls');

  await userEvent.keyboard('{Enter}');
  await userEvent.click(within(screen.getByRole('alertdialog')).getByText('Delete'));
  expect(deleteTriggerMapping).toHaveBeenCalledWith('jump');
  // The stub removes nothing from the list, so the shorter list is passed in by hand, as fresh
  // data would be.
  rerender(show([rule('!run')]));
  // The focused row no longer exists, so the focus has to move to a button that outlives it.
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Add gift event' }));
});
