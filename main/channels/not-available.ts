/*
 * Gives the mute wheel and stream overlay requests one shared handler, `notAvailable`, so that
 * calling them gets an answer.
 */
import { muteWheelRows } from '#shared/channels/mute-wheel.ts';
import type { ChannelRows } from '#shared/channels/row.ts';
import { streamOverlayRows } from '#shared/channels/stream-overlays.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { notAvailable } from '#shared/result.ts';

/**
 * Rows of another kind get no handler, and the cast keeps the compiler from checking the outcome.
 */
const sayingSo = <R extends ChannelRows>(rows: R): HandlersOf<R> => {
  const requests = Object.entries(rows).filter(([, { kind }]) => kind === 'request');
  return Object.fromEntries(requests.map(([name]) => [name, notAvailable])) as unknown as HandlersOf<R>;
};

/** For what this version lacks. */
export const missingChannels = {
  ...sayingSo(muteWheelRows),
  ...sayingSo(streamOverlayRows),
};
