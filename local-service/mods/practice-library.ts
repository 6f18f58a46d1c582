import { mkdir, writeFile } from 'node:fs/promises';
import { dirname, join, posix } from 'node:path';
import { pathExists } from '#node/paths.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';
import { modFiles } from '../mod-archives.ts';

/** The game that the seeded account plays. The others wait to be set up. */
const READY_GAME_ID = 'game-skyward-isles';
const GTA_V_PROGRAMS = new Map([
  ['legacy', 'GTA5.exe'],
  ['enhanced', 'GTA5_Enhanced.exe'],
]);

const text = (value: unknown): string => (typeof value === 'string' ? value : '');

/** The files by which the application recognises the game. */
function programsOf({ name, engineConfig }: CatalogGame): string[] {
  const { binariesPath, exeName, launcherExe, edition, baseGameName } = engineConfig ?? {};
  const program =
    GTA_V_PROGRAMS.get(text(edition)) ?? (baseGameName ? 'SanAndreas.exe' : text(exeName) || `${name}.exe`);
  return [posix.join(text(binariesPath), program), text(launcherExe)].filter(Boolean);
}

async function put(path: string, content: string | Uint8Array): Promise<void> {
  await mkdir(dirname(path), { recursive: true });
  await writeFile(path, content);
}

/** The mod that the played game comes with. */
export interface LaidOutMod {
  game: CatalogGame;
  folder: string;
  /** Relative to the folder. */
  files: string[];
}

/** A folder laid out like a Steam library, with a stand-in for each game that takes a mod. */
export class PracticeLibrary {
  constructor(
    private readonly folder: string,
    private readonly onModLaidOut?: (mod: LaidOutMod) => void,
  ) {}

  holds = (game: CatalogGame): boolean =>
    Boolean(game.steamAppId && engineCapabilities(game.engine)?.installMod);

  /** Games with one Steam id share a folder. */
  private nameOf = ({ name, engineConfig }: CatalogGame): string =>
    (text(engineConfig?.baseGameName) || name).replace(/[^\w &-]/g, '');

  private pathOf = (game: CatalogGame, file = ''): string =>
    join(this.folder, 'steamapps', 'common', this.nameOf(game), file);

  /** Adds the games that are missing; what was installed into the others stays. */
  async layOut(games: readonly CatalogGame[]): Promise<void> {
    for (const game of games.filter(this.holds)) {
      const manifest = join(this.folder, 'steamapps', `appmanifest_${game.steamAppId}.acf`);
      if (await pathExists(manifest)) continue;
      for (const program of programsOf(game)) await put(this.pathOf(game, program), 'A practice game.\n');
      if (game.id === READY_GAME_ID) await this.layOutMod(game);
      await put(manifest, `"AppState" { "installdir" "${this.nameOf(game)}" }\n`);
    }
  }

  private async layOutMod(game: CatalogGame): Promise<void> {
    const files = modFiles(game) ?? [];
    for (const { name, content } of files) await put(this.pathOf(game, name), content);
    this.onModLaidOut?.({ game, folder: this.pathOf(game), files: files.map(({ name }) => name) });
  }

  /** Whether the game is there, with its mod. */
  async hasMod(game: CatalogGame): Promise<boolean> {
    const own = modFiles(game)?.find(({ name }) => /kelvori/i.test(name));
    const files = [...programsOf(game), ...(own ? [own.name] : [])];
    const exist = await Promise.all(files.map((file) => pathExists(this.pathOf(game, file))));
    return own !== undefined && exist.every(Boolean);
  }
}
