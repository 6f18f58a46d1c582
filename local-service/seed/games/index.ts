import type { GameSeed } from '../game.ts';
import { mossAndMire } from './moss-and-mire.ts';
import { shelvesAndSorcery } from './shelves-and-sorcery.ts';
import { skywardIsles } from './skyward-isles.ts';

export const GAME_SEEDS: readonly GameSeed[] = [skywardIsles, mossAndMire, shelvesAndSorcery];
