import { access, unlink } from 'node:fs/promises';
import { resolveInside } from '#node/paths.ts';

/** The hidden stream in which Windows marks a file as downloaded. */
const markOf = (file: string): string => `${file}:Zone.Identifier`;

const hasMark = (file: string): Promise<boolean> =>
  access(markOf(file)).then(
    () => true,
    () => false,
  );

/** Null where there are no such marks. */
export const hasMarkOfTheWebAsync = async (
  file: string,
  platform: NodeJS.Platform = process.platform,
): Promise<boolean | null> => (platform === 'win32' ? hasMark(file) : null);

/** Removes the mark from the mod's own files, so that Windows lets them load. Returns from how many. */
export async function unblockOwnedFiles(installPath: string, rels: readonly string[]): Promise<number> {
  let cleared = 0;
  for (const rel of rels) {
    const file = await resolveInside(installPath, rel).catch(() => null);
    if (!file || !(await hasMark(file))) continue;
    const gone = await unlink(markOf(file)).then(
      () => true,
      () => false,
    );
    if (gone) cleared++;
  }
  return cleared;
}
