// @vitest-environment happy-dom
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { accountForgotten, authEvents } from '#launcher/data/sign-in.ts';
import { deferred } from '#launcher/testing/deferred.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { push, renderPage } from '#launcher/testing/render-page.tsx';
import type { MuteWheelDto } from '#shared/mute-wheel/config.ts';
import { mergeMuteWheelConfig, sanitizeMuteWheelConfig } from '#shared/mute-wheel/config.ts';
import type { MuteWheelDesktopState } from '#shared/mute-wheel/desktop-state.ts';
import { ok } from '#shared/result.ts';
import { QuietMuteWheelPage } from './index.tsx';

vi.mock('#scenes/common/use-font-links.ts', () => ({ useFontLinks() {} }));
vi.mock('#launcher/features/live/live-game-provider.tsx', () => ({ useLiveGame: () => ({}) }));
const active = vi.hoisted(() => ({ platform: 'tiktok' }));
vi.mock('#launcher/data/live.ts', async (original) => ({
  ...(await original<object>()),
  useActivePlatform: () => active.platform,
}));

afterEach(() => {
  active.platform = 'tiktok';
  act(() => accountForgotten.emit());
});

const LINK = 'https://stream.example/mute/secret';
const state = (fields: Partial<MuteWheelDesktopState>) =>
  partial<MuteWheelDesktopState>({ live: true, muteRemainingMs: 0, queued: 0, at: Date.now(), ...fields });

async function openPage(config: object = {}, stubs: ApiStubs = {}) {
  const wheel: MuteWheelDto = {
    enabled: true,
    exists: true,
    obsUrl: LINK,
    config: sanitizeMuteWheelConfig(config),
  };
  const updateMuteWheel = vi.fn<Api['updateMuteWheel']>(async (input) => {
    wheel.config = mergeMuteWheelConfig(wheel.config, input?.config);
    return ok({ ...wheel });
  });
  const api: ApiStubs = {
    getMuteWheel: async () => ok({ ...wheel }),
    getMuteWheelState: async () => ok(state({ live: false })),
    getGifts: async () => ok([]),
    updateMuteWheel,
    ...stubs,
  };
  const view = renderPage(<QuietMuteWheelPage onBack={() => {}} />, { api });
  await screen.findByRole('tablist');
  return { ...view, wheel, updateMuteWheel };
}

const click = (text: string) =>
  fireEvent.click(screen.getByText(text, { selector: 'button, button *, label, label *' }));
const fill = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });

test('quick edits of nested fields make one write that holds them all', async () => {
  const { wheel, updateMuteWheel } = await openPage({ style: { design: 'mini-pill' } });
  fill('Accent', '#00ff00');
  fill('Mute wheel title', 'Stay quiet');
  fill('Next to the timer', '');
  click('Settings');
  fill('Volume', '25');
  click('Spin sounds');
  await screen.findByText('Saved automatically');
  expect(updateMuteWheel).toHaveBeenCalledOnce();
  expect(wheel.config).toMatchObject({
    style: { colors: { accent: '#00ff00' }, text: { muteTitle: 'Stay quiet', mutedLabel: '' } },
    play: { sound: { enabled: false, volume: 0.25 } },
  });
});

test('on YouTube only its trigger types are offered, a command is required, and TikTok’s triggers are kept', async () => {
  active.platform = 'youtube';
  const { wheel } = await openPage({ triggers: [{ id: 'kept', platform: 'tiktok', trigger: 'like' }] });
  click('Triggers');
  screen.getByText('1 trigger for another platform is kept for when you stream there.');
  click('Add trigger');
  const sheet = within(screen.getByRole('dialog'));
  const types = within(
    sheet.getByRole('radiogroup', { name: 'Trigger Type' }),
  ).getAllByRole<HTMLInputElement>('radio');
  expect(types.map(({ value }) => value)).toEqual(['gift', 'subscribe', 'chat_command']);

  click('Chat Command');
  const add = sheet.getByRole<HTMLButtonElement>('button', { name: 'Add trigger' });
  fireEvent.change(sheet.getByRole('textbox'), { target: { value: '  ' } });
  expect(add.disabled).toBe(true);
  fireEvent.change(sheet.getByRole('textbox'), { target: { value: ' !hush ' } });
  fireEvent.click(add);
  await waitFor(() =>
    expect(wheel.config.triggers).toMatchObject([
      { id: 'kept' },
      { platform: 'youtube', chatCommand: '!hush' },
    ]),
  );
});

test('a trigger that an expired sign-in has interrupted opens again', async () => {
  const { unmount } = await openPage();
  click('Triggers');
  click('Add trigger');
  click('Chat Command');
  fireEvent.change(within(screen.getByRole('dialog')).getByRole('textbox'), { target: { value: '!half' } });
  act(() => authEvents.emit('logout'));
  unmount();
  act(() => accountForgotten.emit('expiry'));
  await openPage();
  expect(within(screen.getByRole('dialog')).getByDisplayValue('!half')).toBeTruthy();
});

test('what a trigger’s new type has no field for neither acts nor shows', async () => {
  const { wheel } = await openPage({
    triggers: [{ giftId: 'rose', unitsPerSpin: 5, subscribersOnly: true }],
  });
  click('Triggers');
  screen.getByText('Gift × 5');
  expect(screen.queryByText('Subscribers only')).toBeNull();
  fireEvent.click(screen.getByLabelText('Edit trigger'));
  click('Like');
  click('Gift');
  click('Save');
  await waitFor(() => expect(wheel.config.triggers).toMatchObject([{ giftId: null, unitsPerSpin: 1 }]));
});

test('the strip ages a pushed countdown, which an older answer doesn’t bring back', async () => {
  const answer = deferred<Awaited<ReturnType<Api['getMuteWheelState']>>>();
  await openPage({}, { getMuteWheelState: () => answer.promise });
  await push(
    'onMuteWheelState',
    state({ muteRemainingMs: 90_000, muteTotalMs: 90_000, at: Date.now() - 30_000 }),
  );
  await screen.findByLabelText(/^Muted for (1:00|0:5\d)$/);
  expect(screen.queryByText('Nothing on stream right now.')).toBeNull();
  await push('onMuteWheelState', state({}));
  await act(async () => answer.resolve(ok(state({ muteRemainingMs: 90_000 }))));
  await screen.findByText('Live · ready');
  expect(screen.queryByRole('timer')).toBeNull();
});

test('an overlay test that waited for a save doesn’t start after its mode has ended', async () => {
  const saved = deferred<Awaited<ReturnType<Api['updateMuteWheel']>>>();
  const muteWheelTestFrame = vi.fn<Api['muteWheelTestFrame']>();
  const { wheel, container } = await openPage(
    {},
    { updateMuteWheel: () => saved.promise, muteWheelTestFrame },
  );
  click('Also show tests on my overlay');
  fill('Mute wheel title', 'Hush');
  click('Test mute spin');
  click('Also show tests on my overlay');
  await act(async () => saved.resolve(ok(wheel)));
  await screen.findByText('Saved automatically');
  expect(container.querySelector('[data-motion="running"]')?.getAttribute('data-phase')).toBe('hidden');
  expect(muteWheelTestFrame).not.toHaveBeenCalled();
});

test('the guide says why a new wheel has no link yet', async () => {
  const wheel = partial<MuteWheelDto>({ exists: false, obsUrl: null, config: sanitizeMuteWheelConfig({}) });
  await openPage(
    {},
    {
      getMuteWheel: async () => ok(wheel),
      updateMuteWheel: async () => ({ ok: false, code: 'CONFLICT', message: 'Not now' }),
    },
  );
  click('Copy link');
  await within(await screen.findByRole('dialog')).findByText('Not now');
});

test('the guide shows the secret only when it has to be copied by hand', async () => {
  await openPage({}, { copyText: async () => ({ ok: false, code: 'INVALID_TEXT', message: 'No' }) });
  vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValue(new Error('Denied'));
  click('How to add it');
  expect(document.body.textContent).not.toContain('secret');
  fireEvent.click(within(screen.getByRole('dialog')).getByText('Copy link'));
  await screen.findByText(LINK);
});

test('a new link that can’t be copied is shown, since the clipboard may hold the dead one', async () => {
  const newLink = `${LINK}-2`;
  const { wheel } = await openPage(
    {},
    {
      regenerateMuteWheelUrl: async () => ok({ ...wheel, obsUrl: newLink }),
      copyText: async () => ({ ok: false, code: 'INTERNAL_ERROR', message: 'No' }),
    },
  );
  vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValue(new Error('Denied'));
  click('How to add it');
  click('Regenerate link');
  click('Make a new link');
  await screen.findByText(newLink);
});
