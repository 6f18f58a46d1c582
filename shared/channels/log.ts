import { notice, unchecked } from './row.ts';

/** An error of the interface that nothing has caught. */
export type RendererErrorReport = { kind: string; message: string; stack?: string; source?: string };

export const logRows = {
  REPORT_RENDERER_ERROR: notice('log:renderer-error', 'reportError', [unchecked<RendererErrorReport>()]),
};
