import type { Page } from '../pages.ts';

export const filePages: readonly Page[] = [
  {
    at: 'GET /files/:id/:name',
    async answer({ service, params }) {
      const file = await service.uploads.read(params.id ?? '');
      return file && { type: file.type, body: file.bytes, shared: true };
    },
  },
];
