import { isText } from '#shared/engine-config/fields.ts';
import type { AntiCheat, StoreOverlay } from '#shared/engine-config/stores.ts';
import { antiCheatSchema, storeLaunchStrategySchema } from '#shared/engine-config/stores.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { findEpicAppByInstallPath } from '../find/epic.ts';
import { EpicAntiCheatUnsupportedError, XboxAntiCheatUnsupportedError } from '../find/install-errors.ts';
import { isXboxInstallPath } from '../find/xbox.ts';

type ConfiguredGame = Pick<CatalogGame, 'engineConfig'>;

const recordIn = (value: unknown, member: string): Record<string, unknown> | null => {
  if (typeof value !== 'object' || value === null || !Object.hasOwn(value, member)) return null;
  const found = (value as Record<string, unknown>)[member];
  return typeof found === 'object' && found !== null && !Array.isArray(found)
    ? (found as Record<string, unknown>)
    : null;
};

const textsOf = (entry: Record<string, unknown>, ...members: string[]): Record<string, string> =>
  Object.fromEntries(
    members.flatMap((member) => (isText(entry[member]) ? [[member, entry[member] as string]] : [])),
  );

/**
 * How the copy of another store differs. Without the plain statement that it has no anti-cheat, there is none: the copy
 * then counts as protected.
 */
export function storeOverlay({ engineConfig }: ConfiguredGame, store: 'xbox' | 'epic'): StoreOverlay | null {
  const entry = recordIn(recordIn(engineConfig, 'stores'), store);
  const launch = storeLaunchStrategySchema.safeParse(entry?.launch).data;
  if (entry?.antiCheat !== null || !launch) return null;
  const patch = recordIn(entry, 'ue4ssSettingsPatch');
  const hasPatch = entry.ue4ssSettingsPatch !== undefined;
  if (hasPatch && !(patch && Object.values(patch).every(isText))) return null;
  return {
    ...textsOf(entry, 'binariesPath', 'exeName', 'folderName'),
    ...(hasPatch && { ue4ssSettingsPatch: patch as Record<string, string> }),
    antiCheat: null,
    launch,
  };
}

export const xboxStoreOverlay = (game: ConfiguredGame): StoreOverlay | null => storeOverlay(game, 'xbox');
export const epicStoreOverlay = (game: ConfiguredGame): StoreOverlay | null => storeOverlay(game, 'epic');

export const configuredAntiCheat = ({ engineConfig }: ConfiguredGame): AntiCheat | null =>
  antiCheatSchema.safeParse(recordIn(engineConfig, 'antiCheat')).data ?? null;

interface Finders {
  isXboxInstallPath: (path: string) => Promise<boolean>;
  findEpicAppByInstallPath: (path: string) => Promise<unknown>;
}

/** Refuses copies that anti-cheat protects: a mod in them could cost the streamer their account. */
export async function assertNoStoreAntiCheatConflict(
  installPath: string,
  game: ConfiguredGame & Pick<CatalogGame, 'name'>,
  finders: Finders = { isXboxInstallPath, findEpicAppByInstallPath },
): Promise<void> {
  if (!configuredAntiCheat(game)) return;
  if (!xboxStoreOverlay(game) && (await finders.isXboxInstallPath(installPath))) {
    throw new XboxAntiCheatUnsupportedError(game.name);
  }
  if (!epicStoreOverlay(game) && (await finders.findEpicAppByInstallPath(installPath))) {
    throw new EpicAntiCheatUnsupportedError(game.name);
  }
}
