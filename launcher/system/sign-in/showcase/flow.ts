import type { CommandExample, ShowcaseGame } from '#launcher/data/showcase.ts';
import { showcasePoster } from '#launcher/data/showcase.ts';

const FLOW_LENGTH = 5;

/** The games to walk through; those of which there is something to tell come first. */
export function pickFlow(
  games: readonly ShowcaseGame[],
  examples: ReadonlyMap<string, CommandExample>,
): ShowcaseGame[] {
  const drawn = games.filter(showcasePoster);
  const isTold = ({ id }: ShowcaseGame) => examples.has(id);
  return [...drawn.filter(isTold), ...drawn.filter((game) => !isTold(game))].slice(0, FLOW_LENGTH);
}

/** How far a game stands from the one in front, around the shorter way; less than 0 is to the left. */
export function flowPos(index: number, front: number, count: number): number {
  const distance = index - front;
  const half = Math.floor(count / 2);
  if (distance > half) return distance - count;
  return distance < -half ? distance + count : distance;
}
