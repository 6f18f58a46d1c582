import { useMcDefaultLocation } from '#launcher/data/minecraft.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { clamp } from '#shared/limits.ts';
import type { McServerIssue } from '#shared/minecraft/server.ts';

export const MIN_RAM_GB = 1;
export const DEFAULT_RAM_GB = 4;
const OOM_STEP_GB = 2;
const ASSUMED_SYSTEM_RAM_GB = 8;
/** For the system and the game. */
const RESERVED_GB = 2;

export const maxRamGb = (systemRamGb = ASSUMED_SYSTEM_RAM_GB): number =>
  clamp(systemRamGb - RESERVED_GB, { min: 2, max: 16 });

/** From the location record, which unlike the setup plan needs no network. */
export const useMaxRamGb = ({ id, name }: Pick<CatalogGame, 'id' | 'name'>, enabled = true): number =>
  maxRamGb(useMcDefaultLocation(id, name, enabled).data?.systemRamGb);

export interface ServerMemory {
  ramGb: number;
  maxRamGb: number;
}

/** What a server gets after it ran out of memory: less only if the PC hadn't as much for it. */
export const mendedRamGb = ({ ramGb, maxRamGb }: ServerMemory, { detail }: McServerIssue): number =>
  detail?.exceedsPc
    ? Math.max(MIN_RAM_GB, ramGb - OOM_STEP_GB)
    : Math.max(ramGb, Math.min(ramGb + OOM_STEP_GB, maxRamGb));
