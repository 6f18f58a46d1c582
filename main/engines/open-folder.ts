import { getEngineHost } from '../mods/engine-host.ts';

/** Shows a game's folder to the streamer. */
export async function openFolder(folder: string): Promise<void> {
  const failure = await getEngineHost().openPath?.(folder);
  if (failure) throw new Error(failure);
}
