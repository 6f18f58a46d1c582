/*
 * Four requests without arguments, each answered by an IpcResult. The banner alone may be null
 * inside its result, so its reader handles null as well as failure.
 */
import type { AppBanner, AppStatus, Changelog, NewsPost } from '../app/content.ts';
import type { IpcResult } from '../result.ts';
import { answers, request } from './row.ts';

export const contentRows = {
  GET_NEWS: request('news:get-all', 'getNews', [], answers<IpcResult<NewsPost[]>>()),
  GET_BANNER: request('banner:get', 'getBanner', [], answers<IpcResult<AppBanner | null>>()),
  GET_APP_STATUS: request('app-status:get', 'getAppStatus', [], answers<IpcResult<AppStatus>>()),
  GET_CHANGELOGS: request('changelogs:get-all', 'getChangelogs', [], answers<IpcResult<Changelog[]>>()),
};
