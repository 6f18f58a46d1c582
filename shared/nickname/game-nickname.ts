import { normalizeNickname } from './normalize-nickname.ts';

/** What the streamer has chosen for the names that reach their games. */
export type NicknameSettings = { normalizeNicknames: boolean; stripEmoji: boolean };

/** The mods of these games keep the first bytes of a name, even when that splits a character. */
const CJK_UNSAFE_GAME_IDS: ReadonlySet<string> = new Set(['game-choo-choo-charles', 'game-infinite-pizza']);
const UNSAFE_NAME_BYTES = 24;

/** A viewer's name as this game can show it. Empty when there was nothing in it but ornaments. */
export function foldNickname(name: string, gameId: string, settings: NicknameSettings): string {
  const { normalizeNicknames: normalize, stripEmoji } = settings;
  if (!normalize && !stripEmoji) return name;
  return normalizeNickname(name, { normalize, stripEmoji, keepCjk: !CJK_UNSAFE_GAME_IDS.has(gameId) });
}

/** Cuts between two characters what the game's mod would cut anywhere. */
export function cutNickname(name: string, gameId: string): string {
  if (!CJK_UNSAFE_GAME_IDS.has(gameId)) return name;
  const { read } = new TextEncoder().encodeInto(name, new Uint8Array(UNSAFE_NAME_BYTES));
  return name.slice(0, read);
}
