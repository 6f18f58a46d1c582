import { findLink } from '../links.ts';
import type { Page } from '../pages.ts';

export const streamPages: readonly Page[] = [
  {
    at: 'GET /stream/:page/:secret/events',
    answer({ service, params: { page = '', secret = '' } }) {
      if (!findLink(service, page, secret)) return null;
      return {
        type: 'text/event-stream',
        body: '',
        headers: { 'cache-control': 'no-store' },
        stream: (response) => service.streams.follow(secret, response),
      };
    },
  },
];
