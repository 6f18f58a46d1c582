/*
 * Decides whether a catalogue game may be handled by this engine, and returns its parsed
 * configuration if so. The configuration names a profile, the profile must be marked as supported,
 * and the game's Steam app ID must be one of the profile's. Each step throws its own error, so
 * callers never get a configuration that failed one of them.
 */
import type { BlackOps3EngineConfig } from '#shared/engine-config/black-ops-3.ts';
import { parseCallOfDutyZombiesEngineConfig } from '#shared/engine-config/black-ops-3.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

export interface CallOfDutyZombiesProfile {
  displayName: string;
  /**
   * One game can have several IDs; matching one of them is enough.
   */
  steamAppIds: readonly string[];
  /** Only supported games are installed. */
  support: 'supported' | 'experimental' | 'unsupported';
}

/**
 * The keys are the values that `profile` has in a game's engine configuration.
 */
const CALL_OF_DUTY_ZOMBIES_PROFILES: ReadonlyMap<string, CallOfDutyZombiesProfile> = new Map([
  [
    'black-ops-3',
    {
      displayName: 'Call of Duty: Black Ops III Zombies',
      steamAppIds: ['311210'],
      support: 'supported',
    },
  ],
  [
    'world-at-war',
    {
      displayName: 'Call of Duty: World at War Zombies',
      steamAppIds: ['10090'],
      support: 'experimental',
    },
  ],
  [
    'black-ops',
    {
      displayName: 'Call of Duty: Black Ops Zombies',
      steamAppIds: ['42700', '42710'],
      support: 'experimental',
    },
  ],
  [
    'black-ops-2',
    {
      displayName: 'Call of Duty: Black Ops II Zombies',
      steamAppIds: ['202970', '212910'],
      support: 'unsupported',
    },
  ],
]);

export function supportedCallOfDutyZombiesProfile(id: string): CallOfDutyZombiesProfile {
  const profile = CALL_OF_DUTY_ZOMBIES_PROFILES.get(id);
  // An unknown ID and a known but unsupported profile end in the same error: 'world-at-war' is in
  // the table, yet throws because it is 'experimental'.
  if (profile?.support === 'supported') return profile;
  throw new Error(`Call of Duty Zombies profile '${id}' is not enabled for installation.`);
}

/** The game's configuration; fails for a game that this engine can't install. */
export function cfgOf({
  id,
  engineConfig,
  steamAppId,
}: Pick<CatalogGame, 'id' | 'engineConfig' | 'steamAppId'>): BlackOps3EngineConfig {
  const config = parseCallOfDutyZombiesEngineConfig(engineConfig);
  if (!config) throw new Error(`Missing or invalid Call of Duty Zombies engine_config for ${id}`);
  const { displayName, steamAppIds } = supportedCallOfDutyZombiesProfile(config.profile);
  // With 'black-ops-3', '311210' passes and '10090' throws. A game without an app ID is refused
  // too, and the message then says 'missing'.
  if (steamAppId && steamAppIds.includes(steamAppId)) return config;
  throw new Error(
    `Steam App ID '${steamAppId ?? 'missing'}' is not allowed for ${displayName}; expected ${steamAppIds.join(' or ')}.`,
  );
}
