import type { logRows } from '#shared/channels/log.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { Log } from '#shared/log.ts';

const MAX_STACK = 4000;
const MAX_SOURCE = 500;

const text = (value: unknown): string | undefined => (typeof value === 'string' ? value : undefined);

/** What a page reports may be as broken as the page. */
export const logChannels = ({ log }: { log: Log }): HandlersOf<typeof logRows> => ({
  REPORT_RENDERER_ERROR(report: unknown) {
    if (typeof report !== 'object' || report === null) return;
    const { kind, message, stack, source } = report as Record<string, unknown>;
    log('error', `renderer ${text(kind) ?? 'error'}: ${text(message) ?? '(no message)'}`, {
      stack: text(stack)?.slice(0, MAX_STACK),
      source: text(source)?.slice(0, MAX_SOURCE),
    });
  },
});
