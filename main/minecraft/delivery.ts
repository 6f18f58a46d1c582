import { notAvailable } from '#shared/result.ts';
import { getGameRuntime } from '../mods/game-registry.ts';
import type { SpecialDelivery } from '../mods/transport/command-routing.ts';

/** For a version that can't reach the service's own servers. No mod on this machine answers for their games. */
export const missingMinecraftDelivery: SpecialDelivery = (engine, gameId) => {
  const isElsewhere = engine === 'minecraft' && getGameRuntime(gameId)?.engineConfig?.hosting === 'remote';
  return isElsewhere ? Promise.resolve(notAvailable()) : null;
};
