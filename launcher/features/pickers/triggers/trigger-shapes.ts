import type { Drawing } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import type { TriggerType } from '#shared/rules/trigger-mapping.ts';

/** The soundboard also has rules for every gift in a price range. */
export type AnyTrigger = TriggerType | 'gift_value';

/** Each trigger has the same icon on every page. */
export const TRIGGER_SHAPES: Record<AnyTrigger, Drawing> = {
  gift: shapes.gift,
  gift_value: shapes.gift,
  like: shapes.heart,
  follower: shapes.userPlus,
  share: shapes.share,
  chat_command: shapes.chat,
  subscribe: shapes.star,
};
