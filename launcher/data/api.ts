import type { Api } from '#shared/channels/table.ts';

declare global {
  interface Window {
    /** The bridge to the main process, injected before any script runs. */
    api: Api;
  }
}

export const api = window.api;
