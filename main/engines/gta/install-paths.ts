import { resolve } from 'node:path';

/** Launchers spell the same folder in different letter case. */
export const sameInstallPath = (a: string, b: string): boolean =>
  resolve(a).toLowerCase() === resolve(b).toLowerCase();

/** Whether it is a game's folder directly in a Steam library. */
export const isSteamLibraryPath = (folder: string): boolean =>
  /[\\/]steamapps[\\/]common[\\/][^\\/]+[\\/]?$/i.test(resolve(folder));
