/*
 * Turns the handlers into the two functions through which a window's messages pass: `request`,
 * which gives an answer, and `notice`, which gives none. Each handler is first paired with its row
 * and a schema for its arguments. A message then has to pass `find`, which checks channel, kind
 * and sender, and the schema before its handler runs.
 */
import { z } from 'zod';
import type { AppWindow, WindowAnswers } from '#runtime/runtime.ts';
import type { ChannelRow } from '#shared/channels/row.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { IpcChannels } from '#shared/channels/table.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import type { Log } from '#shared/log.ts';
import { fail, toFailure } from '#shared/result.ts';

export type ChannelHandlers = HandlersOf<typeof IpcChannels>;

interface Answering {
  row: ChannelRow & { kind: 'request' | 'notice' };
  handler: (...args: unknown[]) => unknown;
  args: z.ZodType<unknown[]>;
}

/**
 * Handles the interface's requests. Only the window that owns the channels may send any: other pages run in the same
 * application, some of them remote.
 */
export function answerChannels(
  handlers: ChannelHandlers,
  owner: () => AppWindow | null,
  log: Log,
): WindowAnswers {
  // A map holds only what is put into it, so a name such as `constructor` finds nothing.
  const byChannel = new Map<string, Answering>();
  for (const [name, handler] of Object.entries(handlers)) {
    // Handlers are keyed by the table's name, such as `DELETE_AUDIO`, but messages carry the row's
    // own name, `audio:delete`.
    const row = IpcChannels[name as keyof ChannelHandlers];
    const [first, ...others] = row.args as readonly z.ZodType[];
    // The tuple also limits the number of arguments: a row without any accepts only an empty list.
    const args = first ? z.tuple([first, ...others]) : z.tuple([]);
    byChannel.set(row.name, { row, handler: handler as Answering['handler'], args });
  }

  function find(kind: 'request' | 'notice', from: AppWindow, channel: string): Answering | null {
    const found = byChannel.get(channel);
    // `owner` is asked for each message, so a change of window counts at once. While it gives
    // null, no window passes.
    if (found?.row.kind === kind && from === owner()) return found;
    log('warn', 'Channel refused', { channel, known: Boolean(found) });
    return null;
  }

  return {
    async request(from, channel, sent) {
      const found = find('request', from, channel);
      if (!found) return fail('FORBIDDEN', APP_FAILURES.noAccess);
      const args = found.args.safeParse(sent);
      if (!args.success) return fail('VALIDATION_ERROR', args.error.issues[0]?.message ?? 'Invalid request');
      try {
        // The `await` keeps a rejected promise inside this `try`, as well as an error thrown
        // directly.
        return await found.handler(...args.data);
      } catch (error) {
        log('error', 'Channel failed', { channel, error: String(error) });
        return toFailure(error, 'UNEXPECTED_ERROR');
      }
    },

    notice(from, channel, sent) {
      const found = find('notice', from, channel);
      const args = found?.args.safeParse(sent);
      // Nobody waits for an answer to a notice, so arguments that don't fit are dropped silently.
      if (found && args?.success) found.handler(...args.data);
    },
  };
}
