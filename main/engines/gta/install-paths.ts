import { resolve } from 'node:path';

/** Launchers write one folder in different letters. */
export const sameInstallPath = (a: string, b: string): boolean =>
  resolve(a).toLowerCase() === resolve(b).toLowerCase();

/** Directly a game's folder of a Steam library. */
export const isSteamLibraryPath = (folder: string): boolean =>
  /[\\/]steamapps[\\/]common[\\/][^\\/]+[\\/]?$/i.test(resolve(folder));
