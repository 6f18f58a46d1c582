import { signedIn } from './route.ts';

export const soundRoutes = [
  signedIn('GET /audio', null, ({ service, account }) => ({
    uploads: account.audio.map(({ path, ...upload }) => ({ ...upload, url: `${service.origin}${path}` })),
  })),
];
