import { Art } from '#launcher/kit/art/art.tsx';
import { FollowBadge, LikeBadge } from '#scenes/banner/badges.tsx';
import type { BannerEditorCard } from '../model/editor-cards.ts';
import styles from './cards.module.css';

/** A card's small picture. */
export const CardGlyph = ({ card }: { card: BannerEditorCard }) => (
  <span className={styles.glyph} aria-hidden>
    {card.trigger === 'follower' && <FollowBadge />}
    {card.trigger === 'like' && <LikeBadge count={card.likesRequired ?? 0} />}
    {card.trigger === 'gift' && <Art src={card.giftIconUrl} name={card.triggerLabel} />}
  </span>
);
