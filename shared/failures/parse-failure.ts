import { textParser } from '../text-parser.ts';
import { APP_FAILURES } from './app.ts';
import { GAME_FAILURES, LOADER_FAILURES } from './games.ts';
import { MINECRAFT_FAILURES } from './minecraft.ts';

export const FAILURE_TEXTS = [GAME_FAILURES, LOADER_FAILURES, MINECRAFT_FAILURES, APP_FAILURES].flatMap(
  (texts) => Object.values(texts),
);

/** The text of a failure that the main process has reported, with what fills it; null for anybody else's words. */
export const parseFailure = textParser(FAILURE_TEXTS);
