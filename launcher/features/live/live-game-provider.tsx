import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { createContext, useContext, useEffect, useRef, useState } from 'react';
import { useBannerOverlayOfflineGame } from '#launcher/data/banner-overlay.ts';
import { useGames } from '#launcher/data/games.ts';
import { useLiveStatus, useSwitchLiveGame } from '#launcher/data/live.ts';
import { triggerMappingOpts } from '#launcher/data/mappings.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useStreamOverlaysOfflineGame } from '#launcher/data/stream-overlays.ts';
import { readStored, writeStored } from '#launcher/kit/stored.ts';
import { t } from '#launcher/kit/text.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { LiveController } from './use-live-controller.ts';
import { useLiveController } from './use-live-controller.ts';

export interface LiveGameValue {
  /** The game that viewers' gifts go to. */
  liveGame: CatalogGame | null;
  libraryGames: readonly CatalogGame[];
  isConnected: boolean;
  /** The running session sends its events to the live game. */
  isRouted: boolean;
  /** The game that gets the gifts now, or those of the next stream; null while a session has none. */
  targetId: string | null;
  isSwitching: boolean;
  /** The game that the running session is being moved to. */
  switchingTo: string | null;
  justSwitched: boolean;
  switchError: boolean;
  platform: LivePlatform;
  /** Gifts would do nothing. */
  noEventsForLiveGame: boolean;
  setLiveGame: (gameId: string) => void;
  /**
   * Gives the gifts back to a game, live or not, unless the streamer has chosen a third one meanwhile. Also for work
   * that outlasts its view.
   */
  returnGifts: (way: { to: string; from: string }) => void;
  live: LiveController;
}

const LiveGameContext = createContext<LiveGameValue | null>(null);

export function useLiveGame(): LiveGameValue {
  const value = useContext(LiveGameContext);
  if (!value) throw new Error('useLiveGame must be used inside LiveGameProvider');
  return value;
}

/** Going live and ending it, for every view that offers it. */
export const useGoLive = (): LiveController => useLiveGame().live;

interface Props {
  /** Whose choice of a live game is kept. */
  accountId: string;
  /** The games that can be played, in the library's order. */
  libraryGames: readonly CatalogGame[];
  handle: string | null;
  platform: LivePlatform;
  onSetLiveHandle: () => void;
  children: ReactNode;
}

/** Holds the choice from when all accounts of a PC shared one. */
const SHARED_KEY = 'kvr:liveGameId';
const choiceKey = (accountId: string) => `${SHARED_KEY}:${accountId}` as const;
const NOTE_MS = 6000;

/** The first account that comes takes the shared choice over. */
function readChoice(accountId: string): string | null {
  const own = readStored(choiceKey(accountId));
  if (own) return own;
  const shared = readStored(SHARED_KEY);
  writeStored(choiceKey(accountId), shared);
  writeStored(SHARED_KEY, null);
  return shared;
}

/** How the last switch went, for a short while. */
function useNote() {
  const [note, setNote] = useState<'switched' | 'failed' | null>(null);
  useEffect(() => {
    if (!note) return;
    const timer = setTimeout(() => setNote(null), NOTE_MS);
    return () => clearTimeout(timer);
  }, [note]);
  return [note, setNote] as const;
}

/** Nothing yet is no answer: gifts may well have their events. */
function useHasNoEvents(gameId: string | undefined, platform: LivePlatform): boolean {
  const { data } = useQuery({ ...triggerMappingOpts.list(gameId ?? ''), enabled: Boolean(gameId) });
  return data !== undefined && !data.some((rule) => rule.enabled && (rule.platform ?? 'tiktok') === platform);
}

/** Keeps the one game that gifts go to, live or not. */
export function LiveGameProvider(props: Props) {
  const { accountId, libraryGames, handle, platform, onSetLiveHandle, children } = props;
  const { data: games } = useGames();
  const { data: status } = useLiveStatus();
  const change = useSwitchLiveGame();
  const [note, setNote] = useNote();
  const [chosenId, setChosenId] = useState(() => readChoice(accountId));
  const newestChoice = useRef(chosenId);

  const inSession = Boolean(status && status.state !== 'disconnected');
  const routedId = (inSession && status?.gameId) || null;
  const find = (id: string | null) => libraryGames.find((game) => game.id === id);
  // A session stays with its game, even if that has left the library or can't be played any longer.
  const routedGame = games.find(({ id }) => id === routedId);
  const liveGame = routedGame ?? find(chosenId) ?? libraryGames[0] ?? null;
  const liveGameId = liveGame?.id ?? null;
  useStreamOverlaysOfflineGame(liveGameId, platform);
  useBannerOverlayOfflineGame(liveGameId, status?.state === 'disconnected');

  function choose(gameId: string) {
    newestChoice.current = gameId;
    setChosenId(gameId);
    writeStored(choiceKey(accountId), gameId);
  }

  function switchTo(gameId: string) {
    // Only the newest choice has a say: the service refuses the ones that it has overtaken.
    const isNewest = () => newestChoice.current === gameId;
    change.mutate(gameId, {
      onSuccess: () => isNewest() && setNote('switched'),
      onError(error) {
        if (!isNewest()) return;
        setNote('failed');
        notifyFailure(error, t("Couldn't switch game. Try again."));
        if (routedId) choose(routedId);
      },
    });
  }

  const { isRequested, ...live } = useLiveController({
    handle,
    platform,
    gameId: liveGameId,
    onSetLiveHandle,
    onConnected(gameId) {
      // Another game was chosen while the connection was being made.
      const wanted = newestChoice.current;
      if (wanted && wanted !== gameId && find(wanted)) switchTo(wanted);
    },
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: the session's own move is the occasion.
  useEffect(() => {
    if (routedId && routedId !== newestChoice.current && !change.isPending && !isRequested) choose(routedId);
  }, [routedId, change.isPending, isRequested]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: as above.
  useEffect(() => setNote((present) => (present === 'failed' ? null : present)), [routedId, inSession]);

  function setLiveGame(gameId: string): void {
    choose(gameId);
    setNote(null);
    if (inSession && !isRequested) switchTo(gameId);
  }
  const returnGifts = useStableCallback(({ to, from }: { to: string; from: string }) => {
    if ([to, from, null].includes(newestChoice.current)) setLiveGame(to);
  });

  const isRouted = liveGame !== null && routedId === liveGame.id;
  const value: LiveGameValue = {
    liveGame,
    libraryGames,
    isConnected: live.isLive,
    isRouted,
    targetId: inSession && !isRouted ? null : liveGameId,
    isSwitching: change.isPending,
    switchingTo: change.isPending ? change.variables : null,
    justSwitched: note === 'switched',
    switchError: note === 'failed',
    platform,
    noEventsForLiveGame: useHasNoEvents(liveGame?.id, platform),
    setLiveGame,
    returnGifts,
    live,
  };
  return <LiveGameContext value={value}>{children}</LiveGameContext>;
}
