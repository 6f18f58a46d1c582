/*
 * Draws a trigger as a small decorative token: gift art for both gift triggers, an icon from the
 * shared table for the others, or a given text in place of either. It is hidden from screen
 * readers, so the words must stand beside it.
 */
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { cx } from '#shared/cx.ts';
import { GiftArt } from '../gifts/gift-art.tsx';
import type { AnyTrigger } from './trigger-shapes.ts';
import { TRIGGER_SHAPES } from './trigger-shapes.ts';
import styles from './trigger-token.module.css';

export interface TriggerTokenProps {
  trigger: AnyTrigger;
  gift?: { iconUrl?: string | null } | null;
  /** Stands in place of the picture: a price range. */
  text?: string;
  /** In pixels. */
  size?: number;
  square?: boolean;
}

/** What viewers do, as a small picture. */
export function TriggerToken({ trigger, gift, text, size = 32, square }: TriggerTokenProps) {
  const isGift = trigger === 'gift' || trigger === 'gift_value';
  // Without a gift, the art component still renders, with an undefined address.
  const picture = isGift ? <GiftArt url={gift?.iconUrl} /> : <Glyph drawing={TRIGGER_SHAPES[trigger]} />;
  return (
    <span
      className={cx(styles.token, !isGift && styles.social, square && styles.square, text && styles.text)}
      style={{ height: size }}
      aria-hidden
    >
      {text ?? picture}
    </span>
  );
}
