import { api } from './api.ts';

/** Resolves to whether the streamer's browser was asked to open it. Only https addresses are. */
export const openUrl = (url: string): Promise<boolean> =>
  api.openUrl(url).then(
    ({ ok }) => ok,
    () => false,
  );
