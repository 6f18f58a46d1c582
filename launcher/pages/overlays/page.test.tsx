// @vitest-environment happy-dom
import { act, fireEvent, screen, within } from '@testing-library/react';
import { Profiler } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { markStale } from '#launcher/data/query.ts';
import { streamOverlayKeys } from '#launcher/data/query-keys.ts';
import { useStreamOverlays } from '#launcher/data/stream-overlays.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { deferred } from '#launcher/testing/deferred.ts';
import { done, partial } from '#launcher/testing/fixtures.ts';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { push, renderPage, stubApi } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fail, ok } from '#shared/result.ts';
import { EMPTY_STREAM_OVERLAYS_LIVE } from '#shared/stream-overlays/live-snapshot.ts';
import type { StreamOverlay } from '#shared/stream-overlays/records.ts';
import { STREAM_OVERLAY_REGISTRY } from '#shared/stream-overlays/registry.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { OverlaysPageView } from './page-view.tsx';

const GAME = partial<CatalogGame>({ id: 'isles', name: 'Isles' });
const LIBRARY = [GAME];

const overlayOf = <Type extends StreamOverlayType>(type: Type, name: string): StreamOverlay<Type> => ({
  id: name,
  type,
  name,
  enabled: true,
  sortOrder: 0,
  style: STREAM_OVERLAY_REGISTRY[type].defaultStyle,
  defaultConfig: STREAM_OVERLAY_REGISTRY[type].defaultConfig(),
  games: [],
});

const TOP = overlayOf('top_gifters', 'Top');
const ALERT = overlayOf('follower_alert', 'Alert');
const GOAL = {
  ...overlayOf('like_goal', 'Goal'),
  games: [{ gameId: GAME.id, config: STREAM_OVERLAY_REGISTRY.like_goal.sanitizeGameConfig({ goal: 500 }) }],
};
const listOf = (overlays: StreamOverlay[]) => ok({ overlays, limit: 20, linkBase: 'https://o.example/' });

function Page() {
  const { data } = useStreamOverlays();
  return data && <OverlaysPageView list={data} liveGame={GAME} libraryGames={LIBRARY} platform="tiktok" />;
}

const settle = (ms = 1000) => act(() => vi.advanceTimersByTimeAsync(ms));
const press = (name: string | RegExp, role = 'button') => fireEvent.click(screen.getByRole(role, { name }));
const type = (field: HTMLElement, value: string) => fireEvent.change(field, { target: { value } });
const rows = () => screen.getAllByRole('listitem').map((row) => row.querySelector('b[title]')?.textContent);
const errors = () => vi.mocked(notify.error).mock.calls.map(([title]) => title);

function choose(item: RegExp, confirm?: string): void {
  press('More');
  press(item, 'menuitem');
  if (confirm)
    fireEvent.click(within(screen.getByRole('alertdialog')).getByRole('button', { name: confirm }));
}

async function open(overlays: StreamOverlay[], api: ApiStubs = {}) {
  const onRender = vi.fn();
  renderPage(
    <Profiler id="page" onRender={onRender}>
      <Page />
    </Profiler>,
    {
      api: {
        getStreamOverlays: async () => listOf(overlays),
        getStreamOverlaysLive: async () => ok(EMPTY_STREAM_OVERLAYS_LIVE),
        getUserAudio: async () => ok([]),
        getGameCommands: async () => ok([]),
        ...api,
      },
    },
  );
  await settle();
  return onRender;
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(notify, 'error');
  vi.spyOn(notify, 'success');
  // Or the DOM would fetch the overlays' fonts.
  vi.spyOn(document.head, 'append').mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a deletion whose question was left and asked again is sent once, and told once', async () => {
  const answer = deferred<ReturnType<typeof fail>>();
  const deleteStreamOverlay = vi.fn(() => answer.promise);
  await open([TOP, ALERT], { deleteStreamOverlay });
  for (let time = 0; time < 2; time++) {
    choose(/Delete overlay/, 'Delete overlay');
    fireEvent.click(screen.getByRole('button', { name: 'Cancel' }));
  }
  answer.resolve(fail('DB_ERROR', ''));
  await settle(0);
  expect(deleteStreamOverlay).toHaveBeenCalledOnce();
  expect(new Set(vi.mocked(notify.error).mock.calls.map(([, toast]) => toast?.id)).size).toBe(1);
  expect(rows()).toEqual(['Top', 'Alert']);
});

test('a deleted overlay stays deleted, whatever an older read or a waiting edit says', async () => {
  const updateStreamOverlay = vi.fn(async () => ok(TOP));
  await open([TOP, ALERT], { updateStreamOverlay, deleteStreamOverlay: async () => done });
  const olderRead = deferred<ReturnType<typeof listOf>>();
  stubApi({ getStreamOverlays: () => olderRead.promise });
  markStale(streamOverlayKeys.list);
  stubApi({ getStreamOverlays: async () => listOf([ALERT]) });

  press('Aqua');
  choose(/Delete overlay/, 'Delete overlay');
  await settle(0);
  olderRead.resolve(listOf([TOP, ALERT]));
  await settle();
  expect(rows()).toEqual(['Alert']);
  expect(document.activeElement?.getAttribute('aria-current')).toBe('true');
  expect(updateStreamOverlay).not.toHaveBeenCalled();
  expect(errors()).toEqual([]);
});

test('a typed goal counts once it is left, and not at all when the game’s goal is removed', async () => {
  const saveStreamOverlayGame = vi.fn(async () => ok(GOAL));
  await open([GOAL], {
    saveStreamOverlayGame,
    deleteStreamOverlayGame: async () => ok({ ...GOAL, games: [] }),
  });
  press(/Goal & event/, 'tab');
  const goal = screen.getByRole('spinbutton', { name: 'Goal' });
  type(goal, '5');
  await settle();
  fireEvent.blur(goal);
  press('Use Other games instead');
  await settle();
  expect(screen.getByText('Isles uses the Other games goal, with no event.')).toBeTruthy();
  expect(saveStreamOverlayGame).not.toHaveBeenCalled();
});

test('a typed goal that was never left is sent as the window closes', async () => {
  const saveStreamOverlayGame = vi.fn(async () => ok(GOAL));
  await open([GOAL], { saveStreamOverlayGame });
  press(/Goal & event/, 'tab');
  const goal = screen.getByRole('spinbutton', { name: 'Goal' });
  goal.focus();
  type(goal, '750');
  act(() => void dispatchEvent(new Event('beforeunload')));
  expect(saveStreamOverlayGame).toHaveBeenCalledWith(
    expect.objectContaining({ config: expect.objectContaining({ goal: 750 }) }),
  );
  await settle();
});

test('a game that gets its own goal late leaves the goal alone that is being edited by then', async () => {
  const added = deferred<StreamOverlay>();
  const plain = { ...GOAL, games: [] };
  await open([plain], { saveStreamOverlayGame: async () => ok(await added.promise) });
  press(/Goal & event/, 'tab');
  press('Give it its own goal');
  press('Other games');
  added.resolve(GOAL);
  await settle();
  expect(screen.getByText('Preview · Other games goal')).toBeTruthy();
});

test('a copy has the edits that waited, and a late answer leaves another selection alone', async () => {
  const sent: string[] = [];
  const copy = deferred<StreamOverlay>();
  const made = deferred<StreamOverlay>();
  await open([TOP, ALERT], {
    createStreamOverlay: async () => ok(await made.promise),
    async updateStreamOverlay() {
      sent.push('edit');
      return ok(TOP);
    },
    async duplicateStreamOverlay() {
      sent.push('copy');
      return ok(await copy.promise);
    },
  });
  press('Aqua');
  choose(/Duplicate/);
  await settle(0);
  press(/^Alert/);
  copy.resolve({ ...TOP, id: 'copy', name: 'Copy' });
  await settle();
  expect(sent).toEqual(['edit', 'copy']);
  expect(screen.getByRole('heading', { level: 2 }).textContent).toBe('Alert');

  press('Add a Like goal');
  press(/^Top/);
  made.resolve({ ...GOAL, name: 'New' });
  await settle();
  expect(rows()).toEqual(['Top', 'Alert', 'Copy', 'New']);
  expect(screen.getByRole('heading', { level: 2 }).textContent).toBe('Top');
});

test('a copy takes selection and focus, and no other editor opens on the way', async () => {
  const copy = { ...ALERT, id: 'copy', name: 'Copy' };
  await open([TOP, ALERT], { duplicateStreamOverlay: async () => ok(copy) });
  press(/^Alert/);
  choose(/Duplicate/);
  await settle();
  expect(document.activeElement).toBe(screen.getByRole('button', { name: /^Copy/, current: true }));
});

test('an edit that is held back is told beside any other overlay, and Retry saves it', async () => {
  await open([TOP, ALERT], { updateStreamOverlay: async () => fail('NETWORK_ERROR', '') });
  press('Aqua');
  press(/^Alert/);
  await settle();
  expect(screen.queryByText('Saved automatically')).toBeNull();
  stubApi({ updateStreamOverlay: async () => ok(TOP) });
  press('Retry');
  await settle();
  screen.getByText('Saved automatically');
});

test('overlays of a newer version are left out, but take their places', async () => {
  const newer = partial<StreamOverlay>({ ...TOP, id: 'newer', type: 'hologram' as never });
  const redesigned = partial<StreamOverlay>({
    ...TOP,
    id: 're',
    style: { ...TOP.style, design: 'orbit' as never },
  });
  await open([newer, TOP, redesigned], {
    getStreamOverlays: async () => ok({ overlays: [newer, TOP, redesigned], limit: 3, linkBase: '' }),
  });
  expect(rows()).toEqual(['Top']);
  expect(screen.getByRole('button', { name: 'New overlay' })).toHaveProperty('disabled', true);
});

test('a refused create, duplicate and delete give one toast each', async () => {
  const refused = async () => fail('LIMIT_REACHED', 'No.');
  await open([TOP], {
    createStreamOverlay: refused,
    duplicateStreamOverlay: refused,
    deleteStreamOverlay: refused,
  });
  press('Add a Like goal');
  await settle();
  choose(/Duplicate/);
  await settle();
  choose(/Delete overlay/, 'Delete overlay');
  await settle();
  expect(errors()).toEqual([
    'You have 20 overlays, the most you can make',
    "Couldn't duplicate the overlay",
    "Couldn't delete the overlay",
  ]);
  expect(rows()).toEqual(['Top']);
});

test('a new link that the clipboard refuses isn’t called copied', async () => {
  vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValue(new Error('Denied'));
  await open([TOP], {
    regenerateStreamOverlayUrl: async () => ok({ obsUrl: 'https://o.example/secret' }),
    copyText: async () => fail('CLIPBOARD', 'No.'),
  });
  choose(/Get a new link/, 'Get a new link');
  await settle();
  expect(vi.mocked(notify.success).mock.calls).toEqual([['New link ready']]);
  expect(errors()).toEqual(["Couldn't copy the link"]);
});

test('a name left blank and blank words change nothing', async () => {
  const updateStreamOverlay = vi.fn(async () => ok(ALERT));
  await open([ALERT], { updateStreamOverlay });
  press('Rename');
  const name = screen.getByRole('textbox', { name: 'Overlay name' });
  type(name, 'A');
  type(name, ' ');
  fireEvent.blur(name);
  type(screen.getByRole('textbox', { name: 'Words' }), '  ');
  await settle();
  expect(screen.getByRole('heading', { level: 2 }).textContent).toBe('Alert');
  expect(updateStreamOverlay).not.toHaveBeenCalled();
});

test('the stage follows its own overlay on stream, and nothing renders for another', async () => {
  const onRender = await open([TOP, GOAL]);
  const entries = [{ viewer: { name: '**Ann**', avatar: null }, value: 1200 }];
  const top = {
    type: TOP.type,
    state: { entries, slots: 3, visible: true },
    source: 'default',
    completions: 0,
  } as const;
  async function snapshot(roomTotal: number) {
    await push('onStreamOverlaysLive', {
      live: true,
      countsLikes: true,
      roomTotal,
      gameId: GAME.id,
      overlays: structuredClone({ Top: top }),
    });
    await settle();
  }
  await snapshot(1);
  expect(screen.getByText(/leads with/).textContent).toBe('**Ann** leads with 1,200 coins');
  onRender.mockClear();
  await snapshot(400);
  expect(onRender).not.toHaveBeenCalled();

  press(/^Goal/);
  expect(screen.getByText(/more likes/).textContent).toBe('100 more likes to 500');
  press(/Goal & event/, 'tab');
  press('Other games');
  expect(screen.getByText('Preview · Other games goal')).toBeTruthy();
});
