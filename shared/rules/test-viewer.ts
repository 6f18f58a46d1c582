import { productHost } from '../product-hosts.mjs';
import { hasStandIns } from '../secure-address.ts';

/** Draws initials for viewers without a picture. */
const AVATAR_SERVICE = productHost('avatars');

/** The face of the viewer who seems to have sent what the streamer tries out. */
export const testViewerPicture = (serviceUrl: string): string => {
  const avatars = hasStandIns(serviceUrl) ? `${serviceUrl}/outside/avatars` : AVATAR_SERVICE;
  return `${avatars}/9.x/initials/png?seed=Test%20User`;
};
