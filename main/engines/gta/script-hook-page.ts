import { CodedError, errorText } from '#shared/result.ts';
import { isSecureAddress } from '#shared/secure-address.ts';
import { fetchPage } from '../loader/fetch-archive.ts';
import { outsideSources } from '../loader/outside-sources.ts';

class ShvSourceError extends CodedError {
  override readonly name = 'ShvSourceError';
  constructor(
    override readonly code: 'UNREACHABLE' | 'PARSE_FAILED',
    message: string,
  ) {
    super(code, message);
  }
}

export interface ScriptHookRelease {
  version: string;
  downloadUrl: string;
  /** The site serves the archive only with this referrer. */
  page: string;
}

/** The page also links a kit for developers, whose name begins alike. */
const LINK = /href="([^"]*ScriptHookV_(?!SDK_)([^"]*)\.zip)"/;

/** There is no list of releases: the page links the present one. */
export async function fetchLatestShv(): Promise<ScriptHookRelease> {
  const page = outsideSources().scriptHookVPage;
  const { hostname } = new URL(page);
  const response = await fetchPage(page).catch((error) => {
    throw new ShvSourceError('UNREACHABLE', errorText(error));
  });
  if (!response.ok) throw new ShvSourceError('UNREACHABLE', `${hostname} returned ${response.status}`);
  const [, link = '', version = ''] = LINK.exec(await response.text()) ?? [];
  if (!link) throw new ShvSourceError('PARSE_FAILED', `No ScriptHookV download link found on ${hostname}`);
  const url = link.startsWith('http') ? link : new URL(link, new URL(page).origin).href;
  const downloadUrl = isSecureAddress(url) ? url : url.replace(/^http:\/\//i, 'https://');
  return { version, downloadUrl, page };
}
