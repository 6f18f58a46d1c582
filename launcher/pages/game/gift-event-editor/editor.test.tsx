// @vitest-environment happy-dom
// @vitest-environment-options {"settings":{"disableCSSFileLoading":true,"handleDisabledFileLoadingAsSuccess":true}}
import { act, fireEvent, screen, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import type { ApiStubs } from '#launcher/testing/fake-bridge.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { BannerItem, BannerOverlay, BannerOverlayState } from '#shared/banner/banner-overlay.ts';
import type { Api } from '#shared/channels/table.ts';
import type { AudioUpload, GameCommand, Gift } from '#shared/games/catalogue.ts';
import type { IpcResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { QuietMappingWindow } from './index.tsx';
import type { MappingWindowProps } from './props.ts';

/**
 * One string serves as id, code and name, so the tests can use "Fog" both as a commandId and as
 * the text on screen.
 */
const commands = ['Fog', 'Rain', 'Snow'].map((name) =>
  partial<GameCommand>({ id: name, code: name, name, enabled: true }),
);
const bell = partial<AudioUpload>({ id: 'bell', originalName: 'Bell.wav', url: '' });
/**
 * The stored gift event most tests start from. It has no volume, so setting one counts as a
 * change.
 */
const rule: TriggerMapping = {
  id: 'r1',
  gameId: 'g',
  trigger: 'gift',
  giftId: 'rose',
  commandId: 'Fog',
  audioUploadId: 'bell',
  enabled: true,
};
/**
 * The event is already chosen here, which leaves the gift as the one thing missing before the gift
 * event can be added.
 */
const NEW = { mode: 'new', commandId: 'Fog', params: null } as const;

/**
 * Renders the window with stubbed answers and resolves once the Cancel button is there, so a test
 * can act right away. Stubs passed in are spread last and replace the defaults of the same name.
 */
async function open(target: MappingWindowProps['target'], api: ApiStubs = {}, engine = 'unity') {
  const props = {
    onClose: vi.fn(),
    onNavigate: vi.fn(),
    onAdded: vi.fn(),
    onDelete: vi.fn(),
    onOpenBannerEditor: vi.fn(),
  };
  const onTestEvent = vi.fn<MappingWindowProps['onTestEvent']>(async () => ({ ok: true, message: '' }));
  // Stands for data that can't be read. The window has to open without overlap settings and
  // without a banner unless a test supplies them.
  const unread = async () => fail('NOT_FOUND', 'None');
  // Everything but the mappings stays the same between renders, so a rerender looks like the list
  // changing underneath an open window.
  const withRules = (mappings: TriggerMapping[]) => (
    <QuietMappingWindow
      {...props}
      {...{ target, onTestEvent, mappings }}
      game={partial({ id: 'g', name: 'Isles', engine })}
      platform="tiktok"
    />
  );
  // The page's list holds r1 and r2, which gives r1 a neighbour, while the stubbed request for
  // mappings answers with r1 alone.
  const { rerender } = renderPage(withRules([rule, { ...rule, id: 'r2' }]), {
    api: {
      getGameCommands: async () => ok(commands),
      getGifts: async () => ok([partial<Gift>({ id: 'rose', name: 'Rose', coinValue: 1, isActive: true })]),
      getUserAudio: async () => ok([bell]),
      getTriggerMappings: async () => ok([rule]),
      getSoundOverlapSettings: unread,
      getBannerOverlay: unread,
      getFeatureFlags: async () => partial({ flags: {} }),
      ...api,
    },
  });
  await screen.findByRole('button', { name: 'Cancel' });
  // Replaces the whole list: showing one rule also drops r2.
  return { ...props, onTestEvent, showRules: (...rules: TriggerMapping[]) => rerender(withRules(rules)) };
}
const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }));
/**
 * A change event sets the slider directly, since user-event has no way to drag it to a value.
 */
const setVolume = (value: number) =>
  fireEvent.change(screen.getByRole('slider', { name: 'Volume' }), { target: { value } });

test('a save sends only what changed, and what is edited meanwhile stays', async () => {
  // Holding the answer back keeps the save in flight, so the test can edit something else in the
  // meantime.
  const answer = deferred<IpcResult<TriggerMapping>>();
  const updateTriggerMapping = vi.fn<Api['updateTriggerMapping']>(() => answer.promise);
  const { onClose } = await open({ mode: 'edit', mapping: rule, section: 'audio' }, { updateTriggerMapping });
  setVolume(40);
  await press('Save changes');
  // The slider counts in percent and the stored volume is a fraction, so 40 is sent as 0.4. The id
  // is the only other field, as nothing else was edited.
  expect(updateTriggerMapping).toHaveBeenCalledExactlyOnceWith({ id: 'r1', volume: 0.4 });
  await userEvent.click(screen.getByRole('switch', { name: 'Repeat on combo' }));
  await act(async () => answer.resolve(ok({ ...rule, volume: 0.4 })));
  // The volume has left the list of changes because it was saved. The switch flipped during the
  // save is still unsent, so Escape has to ask before closing.
  await screen.findByText('· repeat on combo');
  await userEvent.keyboard('{Escape}');
  screen.getByRole('alertdialog', { name: 'Discard your changes?' });
  expect(onClose).not.toHaveBeenCalled();
});

test('a create whose answer was lost is taken over by the next try', async () => {
  const stored = [rule];
  const createTriggerMapping = vi.fn<Api['createTriggerMapping']>(async (input) => {
    // The row is stored before the failure is returned, as when the server did its work but the
    // reply got lost. It carries the same trigger as the input and no sound, so it matches what
    // was asked for.
    stored.push({
      ...rule,
      ...partial<TriggerMapping>({ id: 'r2', audioUploadId: null, trigger: input.trigger }),
    });
    return fail('NETWORK_ERROR', 'fetch failed');
  });
  const { onClose } = await open(NEW, {
    createTriggerMapping,
    // Each read gets its own copy, so the later push can't change a list that was already handed
    // out.
    getTriggerMappings: async () => ok([...stored]),
  });
  await press(/^Rose/);
  await press('Add gift event');
  await screen.findByText(/can’t reach Kelvori/);
  await press('Add gift event');
  await vi.waitFor(() => expect(onClose).toHaveBeenCalled());
  // The second press closed the window without a second create, so the row stored by the first try
  // was recognised and no duplicate was made.
  expect(createTriggerMapping).toHaveBeenCalledOnce();
});

test('a switch of the list that is answered late counts here too, unless it was set here', async () => {
  const { showRules } = await open({ mode: 'edit', mapping: rule, section: 'trigger' });
  const isOn = () => screen.getByRole<HTMLInputElement>('switch', { name: 'Gift event on' }).checked;
  showRules({ ...rule, enabled: false });
  // The list switched the rule off, and the window follows without counting that as an edit of its
  // own.
  expect([isOn(), screen.queryByText('Unsaved changes')]).toEqual([false, null]);
  await userEvent.click(screen.getByRole('switch', { name: 'Gift event on' }));
  await screen.findByText('· on / off');
  // After the click the value was set here. The list going on and then off again must not
  // overwrite it, so the switch stays on.
  showRules(rule);
  showRules({ ...rule, enabled: false });
  expect(isOn()).toBe(true);
});

test('a slow deletion is shown, can be asked for once, and names the neighbour', async () => {
  const { onDelete } = await open({ mode: 'edit', mapping: rule, section: 'trigger' });
  // This promise never settles, which keeps the deletion pending for the rest of the test.
  onDelete.mockReturnValue(new Promise(() => {}));
  await press('Delete');
  // The dialog's second button is the one that confirms. The double click presses it again while
  // the first press is still pending, and it must be disabled by then.
  const [, confirm] = within(screen.getByRole('alertdialog')).getAllByRole('button');
  await userEvent.dblClick(confirm as HTMLElement);
  expect(confirm).toMatchObject({ disabled: true });
  // r2 comes after r1 in the list, so it is the one to show next.
  expect(onDelete).toHaveBeenCalledExactlyOnceWith('r1', 'r2');
});

test('the first gift leads on to the search for an event', async () => {
  // With no command chosen, picking the gift leaves the event open and the window moves on to that
  // pane. The placeholder counts the three stubbed commands.
  await open({ ...NEW, commandId: null });
  await press(/^Rose/);
  expect(document.activeElement).toBe(screen.getByPlaceholderText('Search 3 events'));
});

test('a banner name is stored unless the stream shows it anyway, in whatever language', async () => {
  // The banner's own label is "Nebel" while the command is named "Fog", so the two can be told
  // apart.
  const card = partial<BannerItem>({ id: 'r1', trigger: 'gift', defaultEventLabel: 'Nebel' });
  const state = partial<BannerOverlayState>({ items: [card], settings: null, style: {} });
  const updateBannerOverlayMappingOverride = vi.fn<Api['updateBannerOverlayMappingOverride']>(async () =>
    ok({ state }),
  );
  await open(
    { mode: 'edit', mapping: rule, section: 'trigger' },
    {
      getBannerOverlay: async () => ok({ bannerOverlay: partial<BannerOverlay>({ id: 'b' }), obsUrl: '' }),
      getBannerOverlayGameState: async () => ok({ state }),
      updateBannerOverlayMappingOverride,
    },
  );
  const field = await screen.findByPlaceholderText('Nebel');
  await userEvent.type(field, 'Nebel');
  // Typing the label the banner already shows changes nothing, so there is nothing to save.
  expect(screen.queryByText('Unsaved changes')).toBeNull();
  await userEvent.clear(field);
  await userEvent.type(field, 'Fog');
  await press('Save changes');
  // "Fog" is the command's own name, yet it is stored, because the comparison is with the banner's
  // label and not with the command.
  expect(updateBannerOverlayMappingOverride.mock.lastCall?.[0]).toMatchObject({ textOverride: 'Fog' });
});

// The command is a single space, which must count as empty. The window starts in the event
// section, so the refusal also has to bring up the trigger pane before its field can take the
// focus.
test('a blank chat command is refused, with the focus in its field', async () => {
  await open({
    mode: 'edit',
    mapping: { ...rule, trigger: 'chat_command', chatCommand: ' ' },
    section: 'event',
  });
  await press('Save changes');
  screen.getByText('Please enter a chat command (e.g. !jump).');
  expect(document.activeElement).toBe(screen.getByLabelText('Command'));
});

test('a trial roll fires different events of the pool and names them', async () => {
  // "Gone" is not among the stubbed commands, so it has a share in the pool but can't be fired.
  const events = ['Fog', 'Gone', 'Snow'].map((commandId) => ({ commandId, commandParams: null, weight: 10 }));
  const mapping = { ...rule, eventPool: { pick: 2, weighted: false, events } };
  const { onTestEvent } = await open({ mode: 'edit', mapping, section: 'event' });
  // Three equal weights make 33.3 percent each. The first row shows the leftover point, so the
  // shares add up to 100.
  expect(screen.getAllByTitle('Chance to be picked').map(({ textContent }) => textContent)).toEqual([
    '34%',
    '33%',
    '33%',
  ]);
  await press('Test a roll');
  // Two events are picked and two of the pool exist, so both must come up, in either order.
  await screen.findByText(/^Picked (Fog, Snow|Snow, Fog)$/);
  expect(onTestEvent).toHaveBeenCalledTimes(2);
});

// The first Enter starts the recording and the keys after it are what gets recorded. In the third
// row Enter repeats while held and must not be taken as the key; in the fourth the dead key of an
// accent is passed over in favour of the w.
test.each([
  ['Alt+F4', '{Enter}{Alt>}{F4}{/Alt}', 'ALT+F4'],
  ['Escape', '{Enter}{Escape}', 'ESCAPE'],
  ['a held Enter', '{Enter>3/}{Tab>}', 'TAB'],
  ['a key after an accent', '{Enter}{Dead}w', 'W'],
])('the recorder takes %s, and the window stays open', async (_, keys, caps) => {
  // The engine "keyboard" makes the event section show the key recorder instead of the game's
  // commands.
  const { onClose } = await open(
    { mode: 'edit', mapping: { ...rule, keyboardKeys: '["w"]' }, section: 'event' },
    {},
    'keyboard',
  );
  const field = screen.getByRole('textbox', { name: 'Keybind capture' });
  field.focus();
  await userEvent.keyboard(keys);
  expect(field.textContent).toBe(caps);
  expect(onClose).not.toHaveBeenCalled();
});
