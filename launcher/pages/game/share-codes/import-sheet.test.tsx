// @vitest-environment happy-dom
import { act, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { Api } from '#shared/channels/table.ts';
import { fail, ok } from '#shared/result.ts';
import type { MappingSharePreview } from '#shared/rules/mapping-share.ts';
import { MappingImportModal } from './import-sheet.tsx';

/**
 * The code doubles as the game's name, so the preview's heading tells which lookup it came from.
 * The game id equals the currentGameId given in `open`, so no other game is involved.
 */
const previewOf = (code: string, total = 2) =>
  ok(partial<MappingSharePreview>({ gameId: 'g', gameName: code, counts: partial({ total }) }));
/**
 * getByRole doesn't wait, so the button must already be there.
 */
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));

/**
 * Replaces the whole field: clear focuses the input, and paste then goes to the focused element in
 * one go.
 */
async function enter(code: string): Promise<void> {
  await userEvent.clear(await screen.findByLabelText('Share code'));
  await userEvent.paste(code);
}

describe.each([
  ['quiet', true],
  ['classic', false],
])('the %s import sheet', (_, isQuiet) => {
  function open(lookupMappingShare: Api['lookupMappingShare']) {
    // The class on the root element picks the frame, so it is set before rendering and removed
    // when the test ends, lest it leak into the next one.
    const { classList } = document.documentElement;
    classList.toggle('quiet-launcher', isQuiet);
    onTestFinished(() => classList.remove('quiet-launcher'));
    // The import fails here; the tests look at how it was called, not at a result.
    const importMappingShare = vi.fn<Api['importMappingShare']>(async () => fail('NOT_FOUND', 'Gone'));
    renderPage(
      <MappingImportModal currentGameId="g" currentMappingCount={1} onImported={vi.fn()} onClose={vi.fn()} />,
      { api: { getGames: async () => ok([]), lookupMappingShare, importMappingShare } },
    );
    return importMappingShare;
  }

  test('drops a lookup when the code is edited', async () => {
    // Holds the first answer back until the second code is typed. The second lookup waits on the
    // same promise, resolved by then.
    const held = deferred<void>();
    open((code) => held.promise.then(() => previewOf(code)));
    await enter('AAAA-2345');
    await press('Look up code');
    await enter('BBBB-2345');
    await act(async () => held.resolve());
    // Finds this button only if the late answer for AAAA-2345 didn't open the preview.
    await press('Look up code');
    await screen.findByText('2 mappings for BBBB-2345');
  });

  test('an empty setup replaces nothing', async () => {
    open(async (code) => previewOf(code, 0));
    await enter('AAAA-2345');
    await press('Look up code');
    expect(await screen.findByRole('button', { name: 'Import 0 mappings' })).toHaveProperty('disabled', true);
  });

  test('imports once when a busy window gets both presses of a double-click together', async () => {
    const importMappingShare = open(async (code) => previewOf(code));
    await enter('AAAA-2345');
    await press('Look up code');
    const button = await screen.findByRole('button', { name: 'Import 2 mappings' });
    // There is no await between the clicks, so no promise of the first import can settle before
    // the second click.
    await act(async () => {
      button.click();
      button.click();
    });
    expect(importMappingShare).toHaveBeenCalledOnce();
  });

  test('does not carry "Replace" over to another code', async () => {
    const importMappingShare = open(async (code) => previewOf(code));
    await enter('AAAA-2345');
    await press('Look up code');
    await userEvent.click(await screen.findByRole('radio', { name: /^Replace/ }));
    await press('Back');
    // Typed with spaces and in lower case; the expected call has the formatted BBBB-2345.
    await enter(' bbbb-2345 ');
    await press('Look up code');
    await userEvent.click(await screen.findByRole('button', { name: 'Import 2 mappings' }));
    expect(importMappingShare).toHaveBeenCalledExactlyOnceWith({ code: 'BBBB-2345', mode: 'merge' });
  });
});
