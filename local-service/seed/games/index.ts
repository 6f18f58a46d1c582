/*
 * Gathers the game seeds into one list, which names-on-stream.test.tsx reads to find the command
 * names it checks.
 */
import type { GameSeed } from '../game.ts';
import { gtaGames } from './gta-games.ts';
import { infinitePizza } from './infinite-pizza.ts';
import { moddedGames } from './modded-games.ts';
import { mossAndMire } from './moss-and-mire.ts';
import { shelvesAndSorcery } from './shelves-and-sorcery.ts';
import { skywardIsles } from './skyward-isles.ts';
import { unmoddedGames } from './unmodded-games.ts';
import { unownedGames } from './unowned-games.ts';
import { polarRun, rustHarbor } from './unreal-games.ts';

/**
 * The spread entries are lists of seeds, the others single ones. A seed left out here is not
 * covered by that test.
 */
export const GAME_SEEDS: readonly GameSeed[] = [
  skywardIsles,
  mossAndMire,
  shelvesAndSorcery,
  rustHarbor,
  polarRun,
  infinitePizza,
  ...moddedGames,
  ...gtaGames,
  ...unmoddedGames,
  ...unownedGames,
];
