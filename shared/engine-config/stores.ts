/*
 * Reads the store entry and the anti-cheat entry straight from a game's `engineConfig`, without
 * its schema, so that a fault elsewhere in the configuration doesn't hide them. Both readers
 * answer null when a member they need is missing or wrong.
 */
import type { CatalogGame } from '../games/catalogue.ts';
import { isRecord } from '../is-record.ts';
import type { AntiCheat, StoreOverlay } from './stores-schema.ts';

export const STORE_LAUNCH_STRATEGIES = ['gdk-registered-exe', 'launcher-only', 'epic-launcher-uri'] as const;

type ConfiguredGame = Pick<CatalogGame, 'engineConfig'>;
type Fields = Record<string, unknown>;

const isTextRecord = (value: unknown): value is Record<string, string> =>
  isRecord(value) && Object.values(value).every((member) => typeof member === 'string');

/**
 * Takes null as well, so calls can be nested: a missing outer record simply gives null again.
 */
function recordIn(value: unknown, member: string): Fields | null {
  const found = isRecord(value) && Object.hasOwn(value, member) && value[member];
  return isRecord(found) ? found : null;
}

/**
 * A member that isn't text is left out, not reported.
 */
const textsOf = (entry: Fields, ...members: string[]): Record<string, string> =>
  Object.fromEntries(
    members.flatMap((member) => (typeof entry[member] === 'string' ? [[member, entry[member]]] : [])),
  );

/**
 * How the copy of another store differs. Without the plain statement that it has no anti-cheat, there is none: the copy
 * then counts as protected.
 */
export function storeOverlay({ engineConfig }: ConfiguredGame, store: 'xbox' | 'epic'): StoreOverlay | null {
  const entry = recordIn(recordIn(engineConfig, 'stores'), store);
  const launch = STORE_LAUNCH_STRATEGIES.find((strategy) => strategy === entry?.launch);
  // Without an entry `antiCheat` is undefined, which isn't null either, so that case ends here
  // too.
  if (entry?.antiCheat !== null || !launch) return null;
  const patch = entry.ue4ssSettingsPatch;
  // A wrong patch voids the whole overlay, whereas a wrong `exeName` is merely dropped.
  if (patch !== undefined && !isTextRecord(patch)) return null;
  return {
    ...textsOf(entry, 'binariesPath', 'exeName', 'folderName'),
    ...(patch && { ue4ssSettingsPatch: patch }),
    antiCheat: null,
    launch,
  };
}

export function configuredAntiCheat({ engineConfig }: ConfiguredGame): AntiCheat | null {
  const entry = recordIn(engineConfig, 'antiCheat');
  const { type, steamAppId, label } = entry ? textsOf(entry, 'type', 'steamAppId', 'label') : {};
  // An empty `type` is accepted, an empty `steamAppId` or `label` isn't, as in `antiCheatSchema`.
  // The entry's other members are kept.
  return type !== undefined && steamAppId && label ? { ...entry, type, steamAppId, label } : null;
}
