/*
 * Shows the state of a Minecraft server on this PC as a small toned label on a game. The hook
 * decides whether that state applies and can be read, and the badge turns it into one of three
 * texts, or into nothing when the hook returns undefined.
 */
import { useFeatureFlag } from '#launcher/data/feature-flags.ts';
import { useMcServerStateCached } from '#launcher/data/minecraft.ts';
import { isLocalMinecraft, isServerUp, setUpConfig } from '#launcher/features/minecraft/minecraft-server.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

/** The state of the game's server on this PC; nothing for any other game, or while it can't be read. */
export function useLocalServerState(game: CatalogGame) {
  const applies = useFeatureFlag('minecraft.local-server-v2') && isLocalMinecraft(game);
  const { data, isError } = useMcServerStateCached(game.id, applies);
  return applies && !isError ? data : undefined;
}

export function McServerBadge({ game, className }: { game: CatalogGame; className?: string }) {
  const t = useT();
  const state = useLocalServerState(game);
  if (!state) return null;
  const badge = (tone: string, text: string) => (
    <span className={className} data-tone={tone}>
      {text}
    </span>
  );
  // The config is checked first, so a server without one reads "Not set up" whatever its running
  // state.
  if (!setUpConfig(state)) return badge('warn', t('Not set up'));
  return isServerUp(state) ? badge('ok', t('Server on')) : badge('off', t('Server off'));
}
