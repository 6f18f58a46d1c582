// @vitest-environment happy-dom
// @vitest-environment-options {"settings":{"disableCSSFileLoading":true,"handleDisabledFileLoadingAsSuccess":true}}
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { bannerSaves } from '#launcher/data/banner-drafts.ts';
import { accountForgotten } from '#launcher/data/sign-in.ts';
import { deferred } from '#launcher/testing/deferred.ts';
import { liveStatus, partial } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { BannerGameSettings, BannerOverlay } from '#shared/banner/banner-overlay.ts';
import { buildClassicBannerOverlayState } from '#shared/banner/banner-state.ts';
import { fail, ok } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { QuietBannerEditor } from './index.tsx';
import { maskBannerUrl } from './link/use-banner-link.ts';
import { fitStage } from './preview/place-stage.ts';

const REFUSED = fail('FORBIDDEN', 'Not now.');
const follower = (id: string, platform: TriggerMapping['platform']): TriggerMapping => ({
  id,
  platform,
  gameId: 'mire',
  trigger: 'follower',
  enabled: true,
  keyboardKeys: `["${id}"]`,
});
const MAPPINGS = [
  follower('a', 'tiktok'),
  follower('b', 'tiktok'),
  follower('c', 'twitch'),
  follower('d', 'twitch'),
];

/** An account without a stored look, whose card A is renamed. */
function service() {
  // These two objects are what the service has stored. The update stubs write to them and the read
  // stubs answer from them, so a test can check what arrived, or change it behind the editor's
  // back.
  const overlay: BannerOverlay = { id: 'banner', activeGameId: 'mire', styleConfig: null };
  const settings: BannerGameSettings = {
    enabled: true,
    mappingOrder: ['b'],
    mappingOverrides: { a: { textOverride: 'BOOM' } },
  };
  // Built anew for each call from a copy of the settings, so that a later change doesn't reach
  // into an answer already given.
  const state = () =>
    ok({
      state: buildClassicBannerOverlayState({
        gameId: 'mire',
        mappings: [],
        commands: [],
        gifts: [],
        settings: structuredClone(settings),
      }),
    });
  const api = {
    getTriggerMappings: async () => ok(MAPPINGS),
    getGameCommands: async () => ok([]),
    getGifts: async () => ok([]),
    getLiveStatus: async () => ok(liveStatus({ state: 'disconnected' })),
    getBannerOverlay: vi.fn<Api['getBannerOverlay']>(async () =>
      ok({ bannerOverlay: { ...overlay }, obsUrl: 'https://h.example/o/k9' }),
    ),
    getBannerOverlayGameState: vi.fn<Api['getBannerOverlayGameState']>(async () => state()),
    reorderTriggerMappings: vi.fn<Api['reorderTriggerMappings']>(async () => ok(MAPPINGS)),
    rotateBannerOverlaySecret: async () => REFUSED,
    updateBannerOverlayStyle: vi.fn<Api['updateBannerOverlayStyle']>(async ({ style }) =>
      ok({ bannerOverlay: { ...Object.assign(overlay, { styleConfig: style }) } }),
    ),
    updateBannerOverlayGameSettings: vi.fn<Api['updateBannerOverlayGameSettings']>(async ({ enabled }) => {
      settings.enabled = enabled;
      return state();
    }),
    updateBannerOverlayMappingOverride: vi.fn<Api['updateBannerOverlayMappingOverride']>(
      async ({ mappingId, textOverride }) => {
        settings.mappingOverrides[mappingId] = { textOverride };
        return state();
      },
    ),
  } satisfies ApiStubs;
  const open = (cardId?: string) =>
    renderPage(
      <QuietBannerEditor
        game={partial({ id: 'mire', name: 'Mire' })}
        initialCardId={cardId}
        onBack={vi.fn()}
        onAddGiftEvent={vi.fn()}
      />,
      { api },
    );
  return { api, overlay, settings, state, open };
}

/**
 * A string has to match the whole name, so 'Reset look' doesn't find 'Reset look…'; a pattern may
 * match part of it.
 */
const press = (role: string, name: string | RegExp) => fireEvent.click(screen.getByRole(role, { name }));
const radio = (name: string) => screen.getByRole<HTMLInputElement>('radio', { name });
const nameField = () => screen.getByLabelText<HTMLInputElement>('Name on banner');
const type = (value: string) => fireEvent.change(nameField(), { target: { value } });
const saved = () => screen.findByText('Saved automatically');
const flush = () => act(bannerSaves.flush);

test('refused edits stay, also after leaving, and coming back stores the newest of each', async () => {
  const { api, overlay, settings, open } = service();
  const { unmount } = open('b');
  await saved();
  // The layout is refused once and the name twice: 'Old' fails at the flush, 'New' and the layout
  // after leaving. From then on the stubs store what they get, so coming back can succeed.
  api.updateBannerOverlayStyle.mockResolvedValueOnce(REFUSED);
  api.updateBannerOverlayMappingOverride.mockResolvedValueOnce(REFUSED).mockResolvedValueOnce(REFUSED);
  // The reads after a failure fail too, which mustn't hide it.
  api.getBannerOverlay.mockResolvedValue(REFUSED);
  type('Old');
  await flush();
  type('New');
  press('radio', 'Vertical');
  unmount();
  await waitFor(() => expect(bannerSaves.state.get().status).toBe('error'));

  open('b');
  // Nothing is awaited before this, so the unsaved edits must already be there in the first
  // render.
  expect([nameField().value, radio('Vertical').checked]).toEqual(['New', true]);
  await saved();
  expect(settings.mappingOverrides.b).toEqual({ textOverride: 'New' });
  expect(overlay.styleConfig).toMatchObject({ layout: 'carousel', v2: { layout: 'vertical' } });
});

test('the next account gets none of the unsaved edits', async () => {
  const { api, open } = service();
  open('a');
  await saved();
  type('Mine');
  fireEvent.blur(nameField());
  // The edit is still pending at this point, as blur doesn't send it by itself; the last check
  // would fail if it did.
  act(() => accountForgotten.emit());
  await flush();
  expect(nameField().value).toBe('BOOM');
  expect(api.updateBannerOverlayMappingOverride).not.toHaveBeenCalled();
});

test('the game switch sends the settings as the service has them by then', async () => {
  const { api, settings, open } = service();
  open();
  await saved();
  // Changed only in the service, after the editor has read its settings. The call expected below
  // contains this entry, so sending the editor's older copy would fail.
  settings.mappingOverrides.b = { showText: false };
  press('switch', 'Show the banner for Mire');
  await saved();
  expect(api.updateBannerOverlayGameSettings).toHaveBeenCalledExactlyOnceWith({
    bannerOverlayId: 'banner',
    gameId: 'mire',
    ...settings,
    enabled: false,
  });
});

test('the name field shows a stored name that arrives late, and a blank one clears it', async () => {
  const { api, state, open } = service();
  const late = deferred<ReturnType<typeof state>>();
  api.getBannerOverlayGameState.mockReturnValueOnce(late.promise);
  open('a');
  await screen.findByText('Loading…');
  // 'A' is the name from the mapping, shown while the stored one is unknown; the field is locked
  // so that nothing is typed over it.
  expect(nameField()).toMatchObject({ value: 'A', disabled: true });
  late.resolve(state());
  await waitFor(() => expect(nameField()).toMatchObject({ value: 'BOOM', disabled: false }));

  type('  ');
  expect(nameField().value).toBe('  ');
  fireEvent.blur(nameField());
  // Blanks stay while they are typed; leaving the field turns them into the default name, and null
  // is what gets stored, which removes the override.
  expect(nameField().value).toBe('A');
  await flush();
  expect(api.updateBannerOverlayMappingOverride.mock.lastCall?.[0].textOverride).toBeNull();
});

// Without the overlay neither look nor name can be edited; without the game's state only the name
// is locked, since the look belongs to the overlay.
test.each([
  ['getBannerOverlay', /Banner unavailable right now/, true],
  ['getBannerOverlayGameState', /Couldn't load this game's banner/, false],
] as const)('a failed %s locks what depends on it until Retry', async (method, words, isLookLocked) => {
  const { api, open } = service();
  api[method].mockResolvedValue(REFUSED);
  open('a');
  await screen.findByText(words);
  expect([radio('Vertical').disabled, nameField().disabled]).toEqual([isLookLocked, true]);
  // Gives the stub back the function that vi.fn got, so that Retry is answered; until here each
  // read was refused, not only the first.
  api[method].mockReset();
  press('button', 'Retry');
  await saved();
  expect([radio('Vertical').disabled, nameField().disabled]).toEqual([false, false]);
});

test('keys move a card within its platform, and only that platform is reordered', async () => {
  const { api, open } = service();
  open();
  await saved();
  // The first press lifts D above C. The second finds no further Twitch card to pass, so the order
  // stays d, c, and both presses end in one call.
  for (let step = 0; step < 2; step++)
    fireEvent.keyDown(screen.getByRole('button', { name: 'Move D' }), { key: 'ArrowUp' });
  await flush();
  expect(api.reorderTriggerMappings).toHaveBeenCalledExactlyOnceWith({
    gameId: 'mire',
    platform: 'twitch',
    orderedIds: ['d', 'c'],
  });
});

test('a hovered background is not saved, and a reset keeps the layout', async () => {
  const { api, overlay, open } = service();
  // Speed and gift name differ from what a reset gives, 18 and false, so the last check can tell
  // that it ran, while the layout has to stay.
  overlay.styleConfig = { v2: { layout: 'carousel', carouselSpeed: 25, showGiftName: true } };
  open();
  await saved();
  press('tab', 'Look');
  fireEvent.focus(radio('Fire'));
  screen.getByText('Previewing Fire');
  expect(screen.getByRole<HTMLInputElement>('slider').value).toBe('39');
  press('button', /Fine-tune/);
  press('button', 'Reset look…');
  await flush();
  // Focusing a background and opening the confirmation must have left nothing to send; only the
  // button without the ellipsis resets.
  expect(api.updateBannerOverlayStyle).not.toHaveBeenCalled();
  press('button', 'Reset look');
  await flush();
  expect(overlay.styleConfig.v2).toMatchObject({
    layout: 'carousel',
    carouselSpeed: 18,
    showGiftName: false,
  });
});

test('a new link can be asked for again after a failure, and Escape leaves the card editor open', async () => {
  service().open('a');
  await saved();
  press('button', 'Add to stream');
  press('button', 'Make a new link…');
  press('button', 'Make new link');
  await screen.findByText("Couldn't make a new link. Please try again.");
  // getByRole throws if there is no match, so this line is itself the check that the link can be
  // asked for again.
  screen.getByRole('button', { name: 'Make a new link…' });
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(nameField().value).toBe('BOOM');
});

// The last part of the path is replaced by 16 dots whatever its length; the port and the path
// before it stay, while query, hash and a closing slash go. What isn't a URL shows dots alone.
test.each([
  ['https://h.example:8443/o/abc/k9?key=1#x', 'h.example:8443/o/abc/'],
  ['https://h.example/k9/', 'h.example/'],
  ['k9', ''],
])('%s is masked', (url, shown) => expect(maskBannerUrl(url)).toBe(shown + '•'.repeat(16)));

// The first canvas has room for more, but the scale stops at 1. In the second the width decides:
// 1080 × 0.5 = 540 of 572. In the third the height does: 1920 × 0.25 = 480 of 570.
test.each([
  [1500, 700, 221, 1],
  [572, 700, 221, 0.5],
  [800, 570, 1920, 0.25],
])('in a canvas of %i by %i, a stage %i high is scaled by %d', (width, height, stageHeight, scale) => {
  const { stage, bar, ...placed } = fitStage({ width, height }, { width: 1080, height: stageHeight });
  expect(placed.scale).toBe(scale);
  // Stage and bar are centred as one block, with as much space below the bar as above the stage.
  expect(height - bar.top - bar.height).toBe(stage.top);
});
