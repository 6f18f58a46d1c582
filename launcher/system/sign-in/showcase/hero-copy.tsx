import type { ReactNode } from 'react';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './hero-copy.module.css';

/** Both wordings keep their room, so that nothing jumps when the form changes. */
export function HeroCopy({ isSignup }: { isSignup: boolean }) {
  const t = useT();
  return (
    <div className={styles.copy}>
      <Wording
        isShown={!isSignup}
        title={rich(t('Let your viewers {highlight}'), { highlight: <em>{t('play along.')}</em> })}
        lede={t(
          'Viewers send gifts on your LIVE. Kelvori turns them into things that happen in the game you’re playing — no coding or modding needed.',
        )}
      />
      <Wording
        isShown={isSignup}
        title={rich(t('Turn your viewers {highlight}'), { highlight: <em>{t('into players.')}</em> })}
        lede={t(
          'Make a free account, pick a game, and the gifts on your LIVE start making things happen in it.',
        )}
      >
        <ul>
          <li>
            <QsIcon name="check" />
            {t('Set up your first game in under 5 minutes')}
          </li>
          <li>
            <QsIcon name="check" />
            {t('Works with any TikTok LIVE account')}
          </li>
        </ul>
      </Wording>
    </div>
  );
}

interface WordingProps {
  isShown: boolean;
  title: ReactNode;
  lede: string;
  children?: ReactNode;
}

function Wording({ isShown, title, lede, children }: WordingProps) {
  const t = useT();
  return (
    <div className={cx(!isShown && styles.away)} aria-hidden={!isShown} inert={!isShown}>
      <p className={styles.eyebrow}>
        <QsIcon name="tiktok" />
        {t('For TikTok LIVE streamers')}
      </p>
      <h2>{title}</h2>
      <p className={styles.lede}>{lede}</p>
      {children}
    </div>
  );
}
