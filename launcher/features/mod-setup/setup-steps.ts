/*
 * Works out which steps the setup wizard shows for a game, from what its engine supports and from
 * its GTA profile.
 */
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';
import { gtaProfileForGame } from '#shared/games/game-identity.ts';

export type SetupStep = 'safety' | 'locate' | 'runtime' | 'mod';

/** Where the wizard begins. */
export const ENTRY_TO_KIND = { 1: 'locate', 2: 'runtime', 3: 'mod' } as const;
export type WizardEntry = keyof typeof ENTRY_TO_KIND;

/** What has to be done, in this order, before a game takes commands. */
export function setupStepsForGame(
  game: Pick<CatalogGame, 'engine' | 'engineConfig'>,
  capabilities = engineCapabilities(game.engine),
): SetupStep[] {
  // A capability that isn't stated counts as present, and so do all three for an engine without an
  // entry: such a game gets locate, runtime and mod.
  const { detect = true, installRuntime = true, installMod = true } = capabilities ?? {};
  const profile = gtaProfileForGame(game);
  const steps: SetupStep[] = [];
  if (profile === 'gta-v') steps.push('safety');
  if (detect) steps.push('locate');
  if (installRuntime && profile !== 'san-andreas-de-native') steps.push('runtime');
  // With all three capabilities off, the mod step is still added, so that game gets a wizard of
  // one step.
  if (installMod || !(detect || installRuntime)) steps.push('mod');
  return steps;
}
