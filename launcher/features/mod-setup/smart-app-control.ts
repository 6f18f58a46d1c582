/*
 * Tells whether an engine's loader is unsigned and whether Smart App Control is blocking it; being
 * switched on is not enough, at least one file must have been blocked.
 */
import { engineCapabilities } from '#shared/games/engines.ts';
import type { SmartAppControlState } from '#shared/games/mod-diagnostics.ts';

export const SMART_APP_CONTROL_VERDICT = 'smart-app-control';

export const engineUsesUnsignedLoader = (engine: string | null | undefined): boolean =>
  engineCapabilities(engine)?.unsignedLoader === true;

/** Windows refuses unsigned libraries, and has refused one. */
export const isSmartAppControlBlocking = (state: SmartAppControlState, blockedFiles?: readonly string[]) =>
  state === 'on' && Boolean(blockedFiles?.length);
