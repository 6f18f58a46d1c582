/** The live platform spells one gift in several ways. */
export const normalizeGiftKey = (name: string): string =>
  name.normalize('NFKC').replaceAll('’', "'").trim().replace(/\s+/g, ' ').toLowerCase();
