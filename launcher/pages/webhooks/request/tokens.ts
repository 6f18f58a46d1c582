import { VIEWER_PLACEHOLDER } from '#shared/placeholders.ts';

export const TOKEN_NAMES = ['nickname', 'username', 'userPicture'] as const;
export type TokenName = (typeof TOKEN_NAMES)[number];

export interface UrlPiece {
  text: string;
  /** Null for plain text. */
  token: TokenName | null;
  /** The offset in the address. */
  at: number;
}

export const tokenText = (token: TokenName): string => `{${token}}`;

const tokenOf = (text: string): TokenName | null =>
  TOKEN_NAMES.find((name) => tokenText(name).toLowerCase() === text.toLowerCase()) ?? null;

export function splitUrlTokens(url: string): UrlPiece[] {
  const edges = [...url.matchAll(VIEWER_PLACEHOLDER)].flatMap(({ 0: text, index }) => [
    index,
    index + text.length,
  ]);
  return [0, ...edges]
    .map((at, next) => ({ at, text: url.slice(at, edges[next]) }))
    .filter(({ text }) => text)
    .map((piece) => ({ ...piece, token: tokenOf(piece.text) }));
}

export const usedTokens = (url: string): ReadonlySet<TokenName> =>
  new Set(splitUrlTokens(url).flatMap(({ token }) => token ?? []));

export const withoutToken = (url: string, token: TokenName): string =>
  splitUrlTokens(url)
    .filter((piece) => piece.token !== token)
    .map(({ text }) => text)
    .join('');
