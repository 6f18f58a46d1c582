import { z } from 'zod';
import type { LiveViewerEvents } from '#shared/live/events.ts';

const MAX_COUNT = 2 ** 32;

const text = z.string().nullish();
const flag = z.boolean().nullish();
const count = z.number().min(0).max(MAX_COUNT);
const user = z.object({ id: text, handle: text, displayName: text, avatar: text }).nullish();
const social = z.object({ user });

/** Members may be missing, as the effects allow for; what is there must be of its kind. */
const SCHEMAS: Record<keyof LiveViewerEvents, z.ZodType> = {
  gift: social.extend({
    giftId: z.union([z.string(), z.number()]),
    giftName: text,
    giftImageUrl: text,
    // Whatever isn't a number counts as one gift.
    repeatCount: z.unknown().refine((value) => typeof value !== 'number' || value <= MAX_COUNT),
    repeatEnd: flag,
    value: z.object({ amount: count, unit: text }).nullish(),
    activityId: text,
    eventId: text,
  }),
  like: social.extend({ likeCount: count.nullish(), roomTotal: count.nullish() }),
  follow: social,
  share: social,
  subscribe: social,
  chat: social.extend({
    comment: text,
    atUser: flag,
    isFollower: flag,
    isSubscriber: flag,
    isModerator: flag,
    fanClubLevel: count.nullish(),
  }),
};

/** The path of the first member that isn't what it should be; null for a sound event. */
export function malformedMember(event: keyof LiveViewerEvents, payload: unknown): string | null {
  const { error } = SCHEMAS[event].safeParse(payload);
  return error ? error.issues[0]?.path.join('.') || 'payload' : null;
}
