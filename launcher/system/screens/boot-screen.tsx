import { useEffect, useState } from 'react';
import { QsMark } from '#launcher/kit/icons/product-mark.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import { textKey } from '#shared/text-key.ts';
import styles from './boot-screen.module.css';
import { QuitButton } from './card/quit-footer.tsx';
import { SystemFrame } from './frame/system-frame.tsx';

const SLOW_MS = 12_000;

const STEPS = {
  start: textKey('Starting up'),
  account: textKey('Account'),
  games: textKey('Your games'),
};
const ORDER = ['start', 'account', 'games'] as const;

interface Props {
  /** What is being waited for. */
  phase: 'account' | 'games';
  /** To be looked at: the notice at once. */
  slow?: boolean;
}

/** From the start of the window to the first page. */
export function QuietBootScreen({ phase, slow = false }: Props) {
  const t = useT();
  const [isSlow, setSlow] = useState(slow);
  useEffect(() => {
    const timer = setTimeout(() => setSlow(true), SLOW_MS);
    return () => clearTimeout(timer);
  }, []);
  const present = ORDER.indexOf(phase);
  return (
    <SystemFrame wall="none" hideVersion className={styles.frame}>
      <div className={styles.boot}>
        <div className={styles.logo} aria-hidden>
          <i />
          <QsMark className={styles.mark} />
        </div>
        <strong className={styles.name}>Kelvori</strong>
        <p className="visually-hidden" role="status">
          {phase === 'account' ? t('Checking your account…') : t('Loading your games…')}
        </p>
        <ol className={styles.steps} aria-hidden>
          {ORDER.map((step, index) => (
            <li key={step} className={cx(index === present && styles.now)}>
              {index < present ? <QsIcon name="check" /> : <i />}
              {t(STEPS[step])}
            </li>
          ))}
        </ol>
        {isSlow && <SlowNotice />}
      </div>
    </SystemFrame>
  );
}

function SlowNotice() {
  const t = useT();
  return (
    <div className={styles.slow} role="status">
      <QsIcon name="clock" />
      <p>
        <b>{t('Taking longer than usual')}</b>
        {t('Still connecting to Kelvori. We’ll keep trying.')}
      </p>
      <QuitButton />
    </div>
  );
}
