import { hasStandIns } from '#shared/secure-address.ts';
import { resolveApiBaseUrl } from '../../service/service-client.ts';

/** Where loaders are that neither the service nor the catalogue hands out. */
export interface OutsideSources {
  /** Tells which releases there are. */
  releases: string;
  /** Holds their files, by owner, repository, tag and name. */
  releaseFiles: string;
  scriptHookVPage: string;
}

const SOURCES: OutsideSources = {
  releases: 'https://api.github.com',
  releaseFiles: 'https://github.com',
  scriptHookVPage: 'https://www.dev-c.com/gtav/scripthookv/',
};

let serviceUrl = resolveApiBaseUrl();

/** For a service that the application has started itself: only then is its address known. */
export const setOutsideService = (url: string): void => {
  serviceUrl = url;
};

export function outsideSources(): OutsideSources {
  if (!hasStandIns(serviceUrl)) return SOURCES;
  const outside = `${serviceUrl}/outside`;
  return {
    releases: `${outside}/releases`,
    releaseFiles: `${outside}/releases`,
    scriptHookVPage: `${outside}/scripthookv/gtav/scripthookv/`,
  };
}
