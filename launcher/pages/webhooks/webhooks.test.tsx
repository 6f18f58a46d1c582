// @vitest-environment happy-dom
import { act, cleanup, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { queryClient } from '#launcher/data/query-client.ts';
import { webhookKeys } from '#launcher/data/query-keys.ts';
import { accountForgotten, authEvents } from '#launcher/data/sign-in.ts';
import { waitingToasts } from '#launcher/kit/toast/notify.ts';
import { deferred } from '#launcher/testing/deferred.ts';
import { account, done, liveStatus, partial } from '#launcher/testing/fixtures.ts';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { push, renderPage, stubApi } from '#launcher/testing/render-page.tsx';
import type { AudioUpload, Gift } from '#shared/games/catalogue.ts';
import type { IpcResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import type { SoundboardMapping, WebhookMapping } from '#shared/rules/effects.ts';
import { QuietWebhooksPage } from './index.tsx';
import { NEW_DRAFT } from './model/draft.ts';

// The hook yields an empty object, so the page renders without the live game's provider around it.
vi.mock('#launcher/features/live/live-game-provider.tsx', () => ({ useLiveGame: () => ({}) }));

/**
 * A refusal reaches the page as a resolved result, not as a rejected promise; the stubs below
 * return it in the same way.
 */
const REFUSED = fail('VALIDATION_ERROR', 'Not today.');
const ROSE = partial<Gift>({ id: 'rose', name: 'Rose', coinValue: 1, isActive: true, platform: 'tiktok' });
const BELL = partial<AudioUpload>({ id: 'bell', originalName: 'Bell.wav', sizeBytes: 2048 });

/**
 * The id doubles as the name, so `webhook('Lamp')` is found on the page as "Edit Lamp" or "Test
 * Lamp". `more` is spread last and may overrule both.
 */
const webhook = (id: string, more: Partial<WebhookMapping> = {}): WebhookMapping => ({
  ...NEW_DRAFT,
  id,
  name: id,
  url: 'http://lamp.lan/on',
  profileId: null,
  ...more,
});

/**
 * Renders the page over a working set of stubs, which a test's own `api` overrides because it is
 * spread last. The promise resolves once the profile group is on screen, so awaiting it means that
 * the first reads have succeeded.
 */
function open(webhooks: WebhookMapping[], api: ApiStubs = {}) {
  const profiles = [
    { id: 'default', name: null, isDefault: true },
    { id: 'party', name: 'Party', isDefault: false },
  ];
  renderPage(<QuietWebhooksPage onBack={() => {}} />, {
    api: {
      getMe: async () => ok(account('mira')),
      getLiveStatus: async () => ok(liveStatus()),
      getWebhookMappings: async () => ok(webhooks),
      getWebhookMappingSettings: async () => ok({ enabled: true, activeProfileId: 'default' }),
      getWebhookProfiles: async () => ok({ profiles, activeProfileId: 'default' }),
      getGifts: async () => ok([ROSE]),
      getUserAudio: async () => ok([BELL]),
      ...api,
    },
  });
  return screen.findByRole('group', { name: 'Webhook profiles' });
}

/**
 * Waits for the name to appear, then clicks the last match, since a dialog or menu may repeat a
 * name that the page already shows. With no match `findAllByRole` rejects and the test fails; the
 * body only satisfies the type.
 */
const press = async (name: string, role = 'button') =>
  fireEvent.click((await screen.findAllByRole(role, { name })).at(-1) ?? document.body);
/**
 * Replaces the whole value in one change event and doesn't wait, so the box must already be on
 * screen.
 */
const type = (name: string, value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name }), { target: { value } });
const toasts = () => waitingToasts.get().map(({ title }) => title);
const text = () => document.body.textContent;

// The store belongs to the module and outlives a test; without this, one test's toasts would be
// counted in the next.
beforeEach(() => waitingToasts.set([]));

// Lamp's save is answered only after its editor was cancelled and Fan's was opened. Fan's typed
// name must survive both answers, and a refusal must still be told by toast, because the editor
// that asked is gone.
test.each([
  ['success', ok(webhook('Lamp')), []],
  ['refusal', REFUSED, ["Couldn't save"]],
])('a late %s leaves another webhook’s editor alone', async (_, late, told) => {
  const answer = deferred<IpcResult<WebhookMapping>>();
  await open([webhook('Lamp'), webhook('Fan')], { updateWebhookMapping: () => answer.promise });
  await press('Edit Lamp');
  type('Name', 'Big lamp');
  await press('Save changes');
  await press('Cancel');
  await press('Edit Fan');
  type('Name', 'Big fan');
  await act(async () => answer.resolve(late));
  // Without this wait the checks could pass before the page has dealt with the late answer.
  await waitFor(() => expect(queryClient.isMutating()).toBe(0));
  expect(screen.getByDisplayValue('Big fan')).toBeTruthy();
  expect(toasts()).toEqual(told);
});

// The name is typed after the create request has left, so the answer brings an id but `name:
// null`. The second press must then update the webhook with id "new" and send "Lamp", while the
// create call stays at one.
test('a new webhook that is edited while it saves is saved a second time, not made twice', async () => {
  const answer = deferred<IpcResult<WebhookMapping>>();
  const createWebhookMapping = vi.fn(() => answer.promise);
  const updateWebhookMapping = vi.fn(async () => ok(webhook('new', { name: 'Lamp' })));
  await open([], { createWebhookMapping, updateWebhookMapping });
  await press('Start from scratch');
  type('Address', 'http://lamp.lan/on');
  await press('Create webhook');
  type('Name', 'Lamp');
  answer.resolve(ok(webhook('new', { name: null })));
  // This press also waits for the button to change its label from "Create webhook", which shows
  // that the answer was taken in.
  await press('Save changes');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(createWebhookMapping).toHaveBeenCalledOnce();
  expect(updateWebhookMapping).toHaveBeenCalledWith(expect.objectContaining({ id: 'new', name: 'Lamp' }));
});

// The same key has two meanings here. After 90 is merely typed, Escape puts 0.5 back and the box
// stays; after Enter has committed 90, Escape means closing the editor, and that has to ask first.
test('Escape takes back a typed wait before it closes the editor, and a committed one is asked about', async () => {
  await open([webhook('Lamp')]);
  await press('Edit Lamp');
  const box = screen.getByRole('textbox', { name: 'Wait between sends' });
  act(() => box.focus());
  type('Wait between sends', '90');
  fireEvent.keyDown(box, { key: 'Escape' });
  expect(box).toHaveProperty('value', '0.5');
  type('Wait between sends', '90');
  fireEvent.keyDown(box, { key: 'Enter' });
  fireEvent.keyDown(box, { key: 'Escape' });
  expect(text()).toContain('Discard your changes?');
});

// The draft's fate hangs on the cause given to `accountForgotten`: "expiry" keeps it, no cause
// drops it. The second `open` presses nothing, so a kept draft has to reopen its editor unasked.
test.each([
  ['the same account finds', 'expiry', 1],
  ['another account never sees', undefined, 0],
] as const)('%s the webhook that an expired sign-in has interrupted', async (_, cause, found) => {
  await open([]);
  await press('Start from scratch');
  type('Address', 'http://lamp.lan/half');
  act(() => authEvents.emit('logout'));
  act(() => accountForgotten.emit(cause));
  cleanup();
  await open([]);
  expect(screen.queryAllByDisplayValue('http://lamp.lan/half')).toHaveLength(found);
});

// Two threats to the list in one run: the read under way since before the deletion still contains
// Lamp, and the read after it is refused. Lamp must stay away and Fan must stay.
test('a read that began before a deletion, or one that fails, leaves the list as it is', async () => {
  await open([webhook('Lamp'), webhook('Fan')], { deleteWebhookMapping: async () => done });
  const early = deferred<IpcResult<WebhookMapping[]>>();
  // The first read takes the pending promise; once the array is empty, each further read is
  // refused.
  const reads = [early.promise];
  stubApi({ getWebhookMappings: async () => reads.shift() ?? REFUSED });
  // Not awaited, because this read can't end before `early` is resolved at the end of the test.
  void queryClient.invalidateQueries({ queryKey: webhookKeys.mappings });
  await press('Delete Lamp');
  await press('Delete');
  await waitFor(() => expect(queryClient.getQueryState(webhookKeys.mappings)?.status).toBe('error'));
  // The outdated answer arrives last, when it could do the most harm: it would bring Lamp back.
  await act(async () => early.resolve(ok([webhook('Lamp'), webhook('Fan')])));
  expect(text()).not.toContain('Lamp');
  expect(screen.getByRole('button', { name: 'Test Fan' })).toBeTruthy();
});

test('while reconnecting no address is in the document, and "Show" uncovers the editor’s box only', async () => {
  // Host and path both contain "hush", so one search of the markup notices either of them. The
  // failed test's message quotes the address too, which covers error texts as well.
  const url = 'https://hush.example.com/hush/{nickname}';
  await open([webhook('Lamp', { url })], {
    testWebhookMapping: async () => fail('NETWORK_ERROR', `Can't ${url}`),
  });
  await push('onLiveStatus', liveStatus({ state: 'reconnecting' }));
  await press('Test Lamp');
  await press('Fix the address for Lamp');
  expect(document.activeElement?.textContent).toBe('Show');
  expect(document.body.innerHTML).not.toContain('hush');

  await press('Show');
  const box = screen.getByDisplayValue(url);
  await press('See exactly what your tool gets');
  // The uncovered box is cut out of the markup before the search, so that what remains, the
  // preview included, has to be free of the address.
  expect(document.body.innerHTML.replace(box.parentElement?.innerHTML ?? '', '')).not.toContain('hush');
});

// Covering must not replace the input: the check is for the very element that had the focus before
// the first letter.
test('an address that is typed while live keeps the focus under its cover', async () => {
  await open([], { getLiveStatus: async () => ok(liveStatus({ state: 'connected' })) });
  await press('Start from scratch');
  const box = screen.getByRole('textbox', { name: 'Address' });
  act(() => box.focus());
  type('Address', 'h');
  expect(text()).toContain("Address hidden while you're LIVE");
  expect(document.activeElement).toBe(box);
});

// The webhook asks for "lion", which the catalogue either doesn't list or can't confirm. The two
// cases get different titles, but the sentence speaks of a gift in both.
test.each([
  ['lacks it', async () => ok([ROSE]), 'Unavailable'],
  ['fails', async () => REFUSED, 'A gift'],
])('a webhook for one gift is never "Any gift" when the catalogue %s', async (_, getGifts, title) => {
  await open([webhook('a', { name: null, giftId: 'lion' })], { getGifts });
  await screen.findByRole('heading', { name: title });
  expect(text()).toContain('When someone sends a gift, this webhook tells');
});

test('a webhook with a trigger of a newer version leaves the page open, and is left out', async () => {
  // `as never` gets a trigger past the type that the type doesn't know, as stored data could.
  await open([webhook('Lamp'), webhook('Fan', { trigger: 'raid' as never })]);
  // Lamp's button is awaited first; otherwise Fan's absence could just mean that nothing had been
  // drawn yet.
  await screen.findAllByRole('button', { name: 'Edit Lamp' });
  expect(screen.queryAllByRole('button', { name: 'Edit Fan' })).toEqual([]);
});

test('deleting a profile counts its webhooks of every platform', async () => {
  await open([webhook('Lamp', { profileId: 'party', platform: 'youtube' })], {
    setActiveWebhookProfile: async () => ok({ activeProfileId: 'party' }),
  });
  // The profile's button counts 0 although it holds a YouTube webhook; the question before
  // deletion has to say 1.
  await press('Party 0');
  await press('More for Party');
  await press('Delete profile…', 'menuitem');
  expect(text()).toContain('Its 1 webhook is deleted with it.');
});

// Profiles without a name are called by their place: the default one is "Profile 1", and the new
// one, after Party, "Profile 3". Only while disconnected may the new one take over, though the
// stub would allow the switch in both cases.
test.each([
  ['disconnected', 'Profile 3'],
  ['connected', 'Profile 1'],
] as const)('while %s, "New profile" leaves %s running', async (state, running) => {
  await open([], {
    getLiveStatus: async () => ok(liveStatus({ state })),
    createWebhookProfile: async () => ok({ id: 'new', name: null, isDefault: false }),
    setActiveWebhookProfile: async () => ok({ activeProfileId: 'new' }),
  });
  await press('New profile');
  await screen.findByRole('button', { name: 'Profile 3 0' });
  // A switch that is still on its way would otherwise escape the check below.
  await waitFor(() => expect(queryClient.isMutating()).toBe(0));
  await screen.findByRole('button', { name: `More for ${running}` });
});

// Of the lists that may use the sound, one is late and one is refused. Removal is locked while the
// late one is out, and once it arrives empty the refusal still forbids saying that nothing uses
// the sound.
test('a sound is not called unused while a list is late or failed', async () => {
  const pads = deferred<IpcResult<SoundboardMapping[]>>();
  await open([], {
    getSoundboardMappings: () => pads.promise,
    getJumpscareMappings: async () => REFUSED,
    getStreamOverlays: async () => ok(partial({ overlays: [] })),
    getGames: async () => ok([]),
  });
  await press('Start from scratch');
  await press('More for Bell.wav');
  await press('Remove from your sounds…', 'menuitem');
  const dialog = within(await screen.findByRole('alertdialog'));
  expect(dialog.getByRole('button', { name: 'Remove sound' })).toHaveProperty('disabled', true);
  pads.resolve(ok([]));
  await dialog.findByText("Couldn't check everything that may use it.");
  expect(text()).not.toContain('Nothing else uses it');
});

test('a failed first read offers "Try again", and a refused master switch says so without a toast', async () => {
  // Held, not awaited: the profile group can't appear until the retry has succeeded.
  const isReady = open([webhook('Lamp')], {
    getWebhookProfiles: async () => REFUSED,
    setWebhookMappingEnabled: async () => REFUSED,
  });
  await screen.findByText("Couldn't load your webhooks");
  stubApi({ getWebhookProfiles: async () => ok({ profiles: [], activeProfileId: 'default' }) });
  await press('Try again');
  await isReady;
  await press('Disable outbound webhooks', 'switch');
  await screen.findByText('Could not save webhook settings');
  await screen.findByText('Webhooks on');
  // The refusal is told on the page and the switch still reads as on, so a toast would say it
  // twice.
  expect(toasts()).toEqual([]);
});
