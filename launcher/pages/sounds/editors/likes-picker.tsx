import type { ReactNode } from 'react';
import { FieldHead } from '#launcher/features/rules/editor-frame.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { heart } from '#launcher/kit/icons/shapes.ts';
import { useT } from '#launcher/kit/text.ts';
import { SIcon } from '../parts.tsx';
import styles from './pickers.module.css';

const LIKE_STEPS = [15, 30, 45, 60, 75, 90, 105, 120, 150, 300];
const HEARTS = Array.from({ length: 30 }, (_, index) => index);
/** How far the second example viewer has got. */
const PARTWAY = 0.6;

interface Props {
  value: number;
  perViewer: boolean;
  goesOff: string;
  onChange: (likes: number) => void;
}

export function LikesPicker({ value, perViewer, goesOff, onChange }: Props) {
  const t = useT();
  const part = Math.max(1, Math.round(value * PARTWAY));
  const short = t("Each viewer's likes count on their own.");
  const options = [...new Set([...LIKE_STEPS, value])].map((likes) => ({
    value: likes,
    label: (
      <>
        <b>{likes}</b> <small>{t('likes')}</small>
      </>
    ),
  }));
  return (
    <>
      <FieldHead side={t('from one viewer')}>{t('How many likes?')}</FieldHead>
      <div className={styles.likes}>
        <Segmented
          label={t('Likes required')}
          look="tiles"
          options={options}
          value={value}
          onChange={onChange}
        />
      </div>
      <div className={styles.counting}>
        <b>{t('How it counts')}</b>
        <Lane viewer="K" share={1}>
          <SIcon name="note" size={13} /> {goesOff}
        </Lane>
        <Lane viewer="M" share={part / value}>
          {t('{n} of {total}', { n: part, total: value })}
        </Lane>
        <p className={styles.tall}>
          {perViewer
            ? t(
                "Each viewer's likes count on their own, so one fan tapping fast won't add to someone else's. TikTok sends likes in batches of 15.",
              )
            : short}
        </p>
        <p className={styles.low}>{short}</p>
      </div>
    </>
  );
}

const Lane = ({ viewer, share, children }: { viewer: string; share: number; children: ReactNode }) => (
  <div className={styles.lane} data-done={share === 1 || undefined}>
    <i aria-hidden>{viewer}</i>
    <span className={styles.hearts}>
      {HEARTS.map((index) => (
        <Glyph
          key={index}
          drawing={heart}
          filled
          data-lit={index < Math.round(share * HEARTS.length) || undefined}
        />
      ))}
    </span>
    <span className={styles.result}>{children}</span>
  </div>
);
