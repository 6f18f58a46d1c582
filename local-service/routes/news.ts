/*
 * Answers requests for status, banner, news and change logs, and serves an update manifest
 * together with the installer it names. News and change logs are built on each request from the
 * store's `firstStart`. Both update pages take the version from `service.update` and the bytes
 * from one buffer, so file name, size and digest agree.
 */
import { createHash } from 'node:crypto';
import type { Page } from '../pages.ts';
import { changelogs } from '../seed/changelogs.ts';
import { newsPosts } from '../seed/news.ts';
import { open } from './route.ts';

export const newsRoutes = [
  open('GET /app-status', null, ({ service }) => service.status),
  open('GET /banner', null, ({ service }) => service.announcement),
  open('GET /news', null, ({ service }) => ({
    news: newsPosts(service.store.state.firstStart).map((post) => ({
      ...post,
      imageUrl: service.toUrl(post.imageUrl),
    })),
  })),
  open('GET /changelogs', null, ({ service }) => ({
    changelogs: changelogs(service.store.state.firstStart),
  })),
];

const installerOf = (version: string) => `Kelvori-staging-${version}-setup.exe`;
const INSTALLER = Buffer.from('MZ stand-in for the installer\n');

/** The updater reads these files as they are, without the envelope of the other answers. */
export const updatePages: readonly Page[] = [
  {
    at: 'GET /api/updates/latest.yml',
    answer({ service }) {
      const { version } = service.update;
      // Hashes the same buffer that the `:file` page sends; a digest of other bytes would not
      // match the download.
      const sha512 = createHash('sha512').update(INSTALLER).digest('base64');
      const lines = [
        `version: ${version}`,
        'files:',
        `  - url: ${installerOf(version)}`,
        `    sha512: ${sha512}`,
        `    size: ${INSTALLER.length}`,
        `path: ${installerOf(version)}`,
        `sha512: ${sha512}`,
        `releaseDate: '${new Date(service.clock.now()).toISOString()}'`,
      ];
      return { type: 'text/yaml; charset=utf-8', body: `${lines.join('\n')}\n` };
    },
  },
  {
    at: 'GET /api/updates/:file',
    // Only the current version's name matches: for version 1.2.0 that is
    // `Kelvori-staging-1.2.0-setup.exe`, and any other name gives null.
    answer: ({ service, params }) =>
      params.file === installerOf(service.update.version)
        ? { type: 'application/octet-stream', body: INSTALLER }
        : null,
  },
];
