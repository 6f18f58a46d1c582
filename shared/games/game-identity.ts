/*
 * Derives from a game's engine and configuration which GTA profile it has, which mod loader to
 * name on screen, and which store pages to link. The loader's name depends on the profile, so both
 * must see the same checked configuration. Store links come from two sources: a Steam address
 * built from an app id, and then the record's own links, which replace it where they pass the
 * check.
 */
import type { CatalogGame } from './catalogue.ts';
import { STORE_LINK_KEYS, trustedStoreUrl } from './store-links.ts';

/** Its configuration has been through `configWithCheckedVariant`, like that of every game in the window. */
type EngineOfGame = Pick<CatalogGame, 'engine' | 'engineConfig'>;

export type GtaProfile = 'gta-v' | 'san-andreas-de' | 'san-andreas-de-native';

export function gtaProfileForGame({ engine, engineConfig }: EngineOfGame): GtaProfile | null {
  if (engine !== 'gta') return null;
  const profile = engineConfig?.profile;
  // A missing or unknown profile counts as `gta-v`, so null means only that the engine is not
  // `gta`.
  return profile === 'san-andreas-de' || profile === 'san-andreas-de-native' ? profile : 'gta-v';
}

/** How a mod loader is called where people read it. */
export interface RuntimeCopy {
  name: string;
  addons: string;
  details?: string;
}

export const UE4SS_COPY: RuntimeCopy = { name: 'UE4SS', addons: 'UE4SS mods' };
/**
 * A map finds nothing for a name such as `constructor`, which a plain object would inherit.
 */
const RUNTIME_COPY = new Map<string, RuntimeCopy>([
  ['unreal', UE4SS_COPY],
  ['unity', { name: 'BepInEx', addons: 'BepInEx plugins' }],
  [
    'gta',
    {
      name: 'GTA Runtime',
      addons: 'GTA script mods',
      details:
        "Installs ScriptHookV, the ASI Loader, and this mode's required dependencies (including ChaosMod V when needed).",
    },
  ],
]);
const SAN_ANDREAS_COPY: RuntimeCopy = {
  name: 'CLEO Redux + Ultimate ASI Loader',
  addons: 'CLEO scripts and ASI plugins',
  details:
    'Installs CLEO Redux and Ultimate ASI Loader, the modding runtimes required by Grand Theft Auto: San Andreas – The Definitive Edition.',
};

const runtimeCopyForEngine = (engine: string | null): RuntimeCopy | null =>
  RUNTIME_COPY.get(engine ?? '') ?? null;

/** Null: the game has no loader that could be named. */
export function runtimeCopyForGame(game: EngineOfGame): RuntimeCopy | null {
  // Any loader entry in a Unity configuration, even one of kind `none`, rules out the usual
  // BepInEx wording.
  if (game.engine === 'unity' && game.engineConfig?.loader) return null;
  const profile = gtaProfileForGame(game);
  // Must come before the lookup by engine, which would otherwise give this profile the `GTA
  // Runtime` text.
  if (profile === 'san-andreas-de-native') return null;
  return profile === 'san-andreas-de' ? SAN_ANDREAS_COPY : runtimeCopyForEngine(game.engine);
}

export type StoreLinks = { [K in (typeof STORE_LINK_KEYS)[number]]?: string };

/** Web games in windows of the application. */
export const isHostedEngine = (engine: string | null): boolean =>
  engine === 'kvr-internal' || engine === 'kvr-remote';

/**
 * Accepts only strings of digits without a leading zero: `271590` passes, while `0271`, an empty
 * string and the number 5 do not.
 */
const isSteamAppId = (id: unknown): id is string => typeof id === 'string' && /^[1-9]\d*$/.test(id);

function steamAppIdOf({ steamAppId, engineConfig }: Pick<CatalogGame, 'steamAppId' | 'engineConfig'>) {
  const editions = engineConfig?.steamAppIds;
  const ids = typeof editions === 'object' && editions !== null ? Object.entries(editions) : [];
  const ofEdition = ids.find(([edition]) => edition === engineConfig?.edition);
  // Order is preference: the record's own id, the chosen edition's, then the editions in turn.
  // With `0271`, edition `b` and `{ a: '1', b: '2' }` the candidates are `0271`, `2`, `1`, `2`,
  // and the first valid one is `2`. Undefined if none is valid.
  return [steamAppId, ofEdition?.[1], ...ids.map(([, id]) => id)].find(isSteamAppId);
}

/** The game's pages in the stores, as far as they can be trusted. */
export function resolveStoreLinks(
  game: Pick<CatalogGame, 'engine' | 'engineConfig' | 'steamAppId' | 'storeLinks'>,
): StoreLinks {
  const links: StoreLinks = {};
  const appId = steamAppIdOf(game);
  // Hosted games get no Steam page from an app id, though a link of their own can still add one
  // below.
  if (appId && !isHostedEngine(game.engine)) links.steam = `https://store.steampowered.com/app/${appId}/`;
  for (const key of STORE_LINK_KEYS) {
    const own = trustedStoreUrl(game.storeLinks?.[key]);
    // Runs after the app id, so an accepted Steam link of the record overrides the built one; a
    // refused link leaves it in place.
    if (own) links[key] = own;
  }
  return links;
}
