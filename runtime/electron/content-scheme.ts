import { protocol } from 'electron';

/** Hosted games name it in their content policy. */
export const CONTENT_SCHEME = 'kvr-game';

export const contentUrl = (host: string, path: string): string =>
  new URL(path, `${CONTENT_SCHEME}://${host.toLowerCase()}/`).href;

/** Makes pages under the scheme as good as any from the web. Electron wants to know before it is ready. */
export const registerContentScheme = (): void =>
  protocol.registerSchemesAsPrivileged([
    {
      scheme: CONTENT_SCHEME,
      privileges: { standard: true, secure: true, supportFetchAPI: true, stream: true, codeCache: true },
    },
  ]);
