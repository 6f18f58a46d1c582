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
    comment: z.string(),
    atUser: flag,
    isFollower: flag,
    isSubscriber: flag,
    isModerator: flag,
    fanClubLevel: count.nullish(),
  }),
};

/** Of a viewer one member, of the rest the whole one. */
const leaveOut = (payload: object, [name = '', member]: readonly PropertyKey[]): object => ({
  ...payload,
  [name]:
    name === 'user' && member !== undefined
      ? { ...(payload as { user: object }).user, [member]: null }
      : null,
});

interface ReadPayload<P> {
  /** Null: nothing can be done without what is malformed. */
  sound: P | null;
  /** The path of the first malformed member. */
  flaw: string | null;
}

/** A viewer has paid for a gift, so a broken picture or name must not cost the whole event. */
export function readPayload<P extends object>(event: keyof LiveViewerEvents, payload: P): ReadPayload<P> {
  const { error } = SCHEMAS[event].safeParse(payload);
  if (!error) return { sound: payload, flaw: null };
  const paths = error.issues.map(({ path }) => path);
  const flaw = paths[0]?.join('.');
  if (!flaw) return { sound: null, flaw: 'payload' };
  const rest = paths.reduce<object>(leaveOut, payload);
  return { sound: SCHEMAS[event].safeParse(rest).success ? (rest as P) : null, flaw };
}
