/** The stores write one game's name with other accents, signs and letter case; this key is the same for all. */
export const normalizeStoreGameName = (name: string): string =>
  name
    .replaceAll('™', '')
    .normalize('NFKD')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, '');
