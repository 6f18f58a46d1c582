import type { SmartAppControlState } from '#shared/games/mod-diagnostics.ts';

/** Engines whose mod loader brings libraries into the game that nobody has signed. */
const UNSIGNED_LOADER_ENGINES: readonly string[] = ['unity', 'unreal', 'gta'];
export const SMART_APP_CONTROL_VERDICT = 'smart-app-control';

export const engineUsesUnsignedLoader = (engine: string | null | undefined): boolean =>
  UNSIGNED_LOADER_ENGINES.includes(engine ?? '');

/** Windows refuses unsigned libraries, and has refused one. */
export const isSmartAppControlBlocking = (state: SmartAppControlState, blockedFiles?: readonly string[]) =>
  state === 'on' && Boolean(blockedFiles?.length);
