/** A world can't go back to an older Minecraft, though the catalogue may withdraw a version. */
export const isNewerMinecraft = (version: string, than: string): boolean =>
  version.localeCompare(than, 'en', { numeric: true }) > 0;
