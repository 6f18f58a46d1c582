/** How a page learns that it stands in for one whose process ended. */
export type RendererCrashInfo = {
  /** "unresponsive", or the runtime's word for the end: "crashed", "oom" … */
  reason: string;
  exitCode: number | null;
  /** Epoch milliseconds. */
  at: number;
};

export const RENDERER_CRASH_HASH_KEY = 'qs-crash';

/** The hash of the fresh page's address. */
export const encodeRendererCrash = (info: RendererCrashInfo): string =>
  `${RENDERER_CRASH_HASH_KEY}=${encodeURIComponent(JSON.stringify(info))}`;
