/*
 * Provides the number tiles and the top gifters list for the live views. SessionNumbers lays out
 * the full set of totals from one stats object, while Stat is also used alone by the on-air
 * console. Both the tiles and the gifters' values go through the same number format.
 */
import type { ReactNode } from 'react';
import { valueLabel } from '#launcher/data/live.ts';
import { ViewerAvatar } from '#launcher/kit/art/viewer-avatar.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { LiveSessionStats } from '#shared/live/session.ts';
import styles from './activity-column.module.css';

/**
 * Shared by Stat and TopGifters, so that a total and a gifter's value switch format at the same
 * size.
 */
const COMPACT_FROM = 100_000;

interface StatProps {
  label: string;
  value?: number;
  icon?: ReactNode;
  isHero?: boolean;
}

/**
 * A missing value counts as 0, which lets callers pass stats that haven't loaded. The full label
 * is repeated as the title because the visible one is held to two lines.
 */
export function Stat({ label, value = 0, icon, isHero }: StatProps) {
  const format = useNumberFormat(COMPACT_FROM);
  return (
    <div className={cx(styles.stat, isHero && styles.hero)}>
      <dt className="two-lines" title={label}>
        {icon}
        {label}
      </dt>
      <dd>{format(value)}</dd>
    </div>
  );
}

/**
 * Gives false for any unit but diamonds, which React renders as nothing.
 */
const diamondOf = ({ giftValueUnit }: LiveSessionStats) =>
  giftValueUnit === 'diamonds' && <QlIcon name="diamond" size={13} />;

/**
 * The gift value is the one hero tile, and its label and icon follow the unit of the stats.
 */
export function SessionNumbers({ stats }: { stats: LiveSessionStats }) {
  const t = useT();
  return (
    <dl className={styles.numbers}>
      <Stat
        label={valueLabel(stats.giftValueUnit, t)}
        value={stats.giftValue}
        icon={diamondOf(stats)}
        isHero
      />
      <Stat label={t('Gifts')} value={stats.gifts} />
      <Stat label={t('Likes')} value={stats.likes} />
      <Stat label={t('Events fired')} value={stats.eventsFired} />
      <Stat label={t('Followers')} value={stats.followers} />
      <Stat label={t('Shares')} value={stats.shares} />
    </dl>
  );
}

/**
 * Takes the first three entries in the order given and doesn't sort them: index 0 is shown as rank
 * 1. With no gifters even the heading is left out.
 */
export function TopGifters({ stats }: { stats: LiveSessionStats }) {
  const t = useT();
  const format = useNumberFormat(COMPACT_FROM);
  if (!stats.topGifters.length) return null;
  return (
    <div className={styles.gifters}>
      <h3>{t('Top gifters')}</h3>
      <ol>
        {stats.topGifters.slice(0, 3).map(({ nickname, avatar, value }, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a row is a rank, whoever holds it.
          <li key={place}>
            <small>{place + 1}</small>
            <ViewerAvatar name={nickname} src={avatar} tinted className={styles.avatar} />
            <span className="ellipsis" dir="auto" title={nickname}>
              {nickname}
            </span>
            {diamondOf(stats)}
            <b>{format(value)}</b>
          </li>
        ))}
      </ol>
    </div>
  );
}
