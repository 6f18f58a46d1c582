/*
 * Provides the link code of a Roblox game, its status and the actions around it. Resetting and
 * generating share `renew`, which sends the same mutation and differs in the fallback text and in
 * what follows a success. The copied mark and the cooldown are short notes that expire on their
 * own.
 */
import { useCopyStatus } from '#launcher/data/copy-status.ts';
import { useResetRobloxLinkCode, useRobloxLinkCode } from '#launcher/data/setup.ts';
import { useOpenUrl } from '#launcher/data/system.ts';
import { useT } from '#launcher/kit/text.ts';
import { useShortNote } from '#launcher/kit/use-short-note.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

const COPIED_MS = 2000;
const COOLDOWN_MS = 15_000;

interface Options {
  game: CatalogGame;
  liveGame: CatalogGame;
  isRoblox: boolean;
  showActionError: (message: string) => void;
}

/** The code that links a Roblox account to the streamer. */
export function useRobloxLink({ game, liveGame, isRoblox, showActionError }: Options) {
  const t = useT();
  const { data: link } = useRobloxLinkCode(game.id, isRoblox);
  const reset = useResetRobloxLinkCode();
  const openUrl = useOpenUrl();
  const clipboard = useCopyStatus(COPIED_MS);
  const [cooldown, startCooldown] = useShortNote<true>(COOLDOWN_MS);
  const robloxCode = link?.code || null;
  // An empty string stands for "no address": for a game of another engine, a missing location or
  // one of blanks.
  const robloxGameUrl = (isRoblox && liveGame.gameLocation?.trim()) || '';

  const renew = (fallback: string, onSuccess?: () => void) =>
    reset.mutate(game.id, {
      onSuccess,
      // The error's own message comes first; the fallback fills in when it is empty.
      onError: (error) => showActionError(error.message || fallback),
    });

  return {
    robloxCode,
    robloxStatus: link?.status ?? 'pending',
    robloxLinkedName: link?.robloxUsername ?? null,
    robloxGameUrl,
    robloxCodeCopied: clipboard.status === 'copied',
    robloxCooldown: cooldown !== null,
    resetPending: reset.isPending,
    copyRobloxCode: () => clipboard.copy(robloxCode),
    resetRobloxCode() {
      // Ignores clicks while a reset is under way or within 15 seconds of a successful one. A
      // failed reset starts no cooldown, so it can be tried again at once.
      if (cooldown || reset.isPending) return;
      renew(t('Failed to reset Roblox link code'), () => startCooldown(true));
    },
    generateRobloxCode: () => renew(t('Failed to generate Roblox link code')),
    openRobloxGame: () => openUrl.mutate(robloxGameUrl),
  };
}
