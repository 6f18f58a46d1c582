/*
 * Shows which other gift events already use a command: as a sentence, as a small count badge, and
 * as a card with one line per use. The badge reports its rectangle on hover and null when the
 * pointer leaves; the card takes such a rectangle and places itself by it. Both mark a command as
 * used a lot from the same threshold.
 */
import { useLayoutEffect, useRef } from 'react';
import { Unit } from '#launcher/features/pickers/gifts/price.tsx';
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { commaList, useNumberFormat } from '#launcher/kit/format.ts';
import { tCount, useLocale, useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { EditorIcon } from '../icons.ts';
import type { CommandUse } from '../use-other-rules.ts';
import styles from './uses.module.css';

const HOT_USES = 3;
const NAMES_IN_FULL = 4;
const GAP_PX = 6;

interface Props {
  uses: readonly CommandUse[];
}

/** "A, B, and C", or three names and how many more. */
export function useUsesList(uses: readonly CommandUse[]): string {
  const locale = useLocale();
  const names = uses.map(({ name }) => name);
  // Four names are listed in full. Five become three names and "2 more", so the last part never
  // stands for just one name, which could have been written out.
  const shown = NAMES_IN_FULL - 1;
  const parts =
    names.length > NAMES_IN_FULL
      ? [...names.slice(0, shown), tCount(names.length - shown, '{count} more', '{count} more')]
      : names;
  return new Intl.ListFormat(locale).format(parts);
}

/**
 * The rectangle is measured as the pointer enters, in window coordinates, and isn't updated if the
 * list scrolls afterwards.
 */
export function UsesBadge({ uses, onHover }: Props & { onHover: (badge: DOMRect | null) => void }) {
  const t = useT();
  return (
    <span
      className={styles.badge}
      data-hot={uses.length >= HOT_USES || undefined}
      // Keeps the row's tooltip away from the card.
      title=""
      onPointerEnter={({ currentTarget }) => onHover(currentTarget.getBoundingClientRect())}
      onPointerLeave={() => onHover(null)}
    >
      <EditorIcon name="gift" size={12} />
      <span aria-hidden>{uses.length}</span>
      <span className="visually-hidden">
        {t('Already used by {list}', { list: commaList(uses.map(({ name }) => name)) })}
      </span>
    </span>
  );
}

/** Below the badge, as far as the list column has room. */
export function UsesCard({ uses, badge, platform }: Props & { badge: DOMRect; platform: LivePlatform }) {
  const t = useT();
  const format = useNumberFormat();
  const ref = useRef<HTMLDivElement>(null);
  // The card's size is known only once it is in the page. A layout effect measures and moves it
  // before the browser paints, so it isn't seen jumping into place.
  useLayoutEffect(() => {
    const card = ref.current;
    // The column is the card's nearest positioned ancestor, so the styles must keep the list
    // column positioned.
    const column = card?.offsetParent?.getBoundingClientRect();
    if (!card || !column) return;
    const fitsBelow = badge.bottom + GAP_PX + card.offsetHeight <= column.bottom;
    // With a badge from 480 to 500, a card 120 high and a column ending at 600, below would reach
    // 626, so the card goes above, at 354.
    const top = fitsBelow ? badge.bottom + GAP_PX : badge.top - GAP_PX - card.offsetHeight;
    // Turns window coordinates into the column's own, and never starts above its top edge.
    card.style.top = `${Math.max(0, top - column.top)}px`;
    // Moves left when needed, so that the card's right edge stays within the column.
    card.style.left = `${Math.min(badge.left - column.left, column.width - card.offsetWidth)}px`;
  }, [badge]);

  return (
    <div ref={ref} className={styles.card} aria-hidden>
      <p>
        <b>{tCount(uses.length, 'Triggered by {count} gift event', 'Triggered by {count} gift events')}</b>
        {uses.length >= HOT_USES && (
          <span className={styles.badge} data-hot>
            {t('Used a lot')}
          </span>
        )}
      </p>
      {uses.map(({ id, name, trigger, gift, random }) => (
        <p key={id}>
          <TriggerToken trigger={trigger} gift={gift} size={22} />
          <span className="ellipsis">{name}</span>
          {random && <EditorIcon name="dice" size={14} />}
          {gift && (
            <small>
              <Unit platform={platform} /> {format(gift.coinValue)}
            </small>
          )}
        </p>
      ))}
    </div>
  );
}
