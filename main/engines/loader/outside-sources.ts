import { hasStandIns } from '#shared/secure-address.ts';
import { resolveApiBaseUrl } from '../../service/service-client.ts';

/** The addresses of loaders, servers and runtimes that come neither from the service nor from the catalogue. */
export interface OutsideSources {
  /** Lists the releases. */
  releases: string;
  /** Holds their files, by owner, repository, tag and name. */
  releaseFiles: string;
  scriptHookVPage: string;
  /** Lists the Paper builds. */
  paper: string;
  paperFiles: string;
  hangar: string;
  adoptium: string;
  microsoftJdk: string;
  /** The local service stands in for all of them, with files of its own. */
  areStandIns: boolean;
}

const SOURCES: OutsideSources = {
  releases: 'https://api.github.com',
  releaseFiles: 'https://github.com',
  scriptHookVPage: 'https://www.dev-c.com/gtav/scripthookv/',
  paper: 'https://fill.papermc.io',
  paperFiles: 'https://fill-data.papermc.io',
  hangar: 'https://hangar.papermc.io',
  adoptium: 'https://api.adoptium.net',
  microsoftJdk: 'https://aka.ms',
  areStandIns: false,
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
    paper: `${outside}/paper`,
    paperFiles: `${outside}/paper`,
    hangar: `${outside}/hangar`,
    adoptium: `${outside}/adoptium`,
    microsoftJdk: `${outside}/microsoft`,
    areStandIns: true,
  };
}
