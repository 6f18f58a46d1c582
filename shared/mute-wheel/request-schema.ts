/*
 * Checks the shape of the two requests that change the wheel: a settings update and a pushed live
 * frame. An update may leave out any part, and its values pass unexamined except for the length of
 * the lists. A push is parsed in full, so what comes out is a finished frame or null.
 */
import { z } from 'zod';
import type { Plain } from '../plain.ts';
import { muteWheelSegmentsNeedDefaults } from './config.ts';
import { parseMuteWheelLiveFrame } from './frame.ts';
import { MUTE_WHEEL_LIMITS as LIMITS } from './limits.ts';

const anything = z.custom<Plain>();
const fields = z.record(z.string(), anything);

/**
 * The test is the one the cleaning uses, so a list that it would swap for the defaults is refused
 * here instead.
 */
const segmentListSchema = z
  .array(anything)
  .max(LIMITS.segments.max)
  .refine((list) => !muteWheelSegmentsNeedDefaults(list), 'A wheel needs at least 2 segments.');

/** Only the outline: the sanitizers give the bounds. */
export const muteWheelUpdateSchema = z
  .strictObject({
    enabled: z.boolean(),
    config: z
      .object({
        muteSegments: segmentListSchema,
        demuteSegments: segmentListSchema,
        triggers: z.array(anything).max(LIMITS.triggers),
        style: fields,
        play: fields,
      })
      .partial(),
  })
  .partial();

export type MuteWheelUpdateRequest = z.input<typeof muteWheelUpdateSchema>;

/** A frame of null empties the page. */
export const muteWheelLivePushSchema = z
  .strictObject({ frame: z.unknown().optional() })
  .transform((push, context) => {
    const frame = parseMuteWheelLiveFrame(push.frame);
    // Only an explicit null may lead to an empty frame. A missing key and an unreadable frame each
    // get their own message.
    if (!frame && push.frame !== null)
      context.addIssue(push.frame === undefined ? 'Expected { frame }.' : 'Invalid live frame.');
    return { frame };
  });
