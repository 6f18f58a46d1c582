/** The folder of an address, with its slash. */
const folderOf = (address: string): string => new URL('.', address).href;

/** Whether an address lies in the folder of another one. */
export const isBelow = (address: string, place: string): boolean =>
  URL.canParse(address) && new URL(address).href.startsWith(folderOf(place));

/** Below this lie the pages of a window that may have its bridge: others can come into it by a link or a redirect. */
export const homeOf = ({ url, staysIn }: { url: string; staysIn?: string }): string =>
  folderOf(staysIn ?? new URL('/', url).href);
