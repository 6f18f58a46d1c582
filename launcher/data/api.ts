import type { Api } from '#shared/channels/table.ts';

declare global {
  interface Window {
    /** The bridge to the main process, there before the interface's first statement. */
    api: Api;
  }
}

export const api = window.api;
