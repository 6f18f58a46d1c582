import type { CSSProperties, ReactNode } from 'react';
import { Fragment, useEffect, useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './notice-rail.module.css';
import { useRailFit } from './use-rail-fit.ts';

export interface NoticeRailProps {
  tone: 'upd' | 'info' | 'warn' | 'crit';
  /** The region's name. */
  label: string;
  /** Lies over the page, where there is no top bar. */
  float?: boolean;
  tile: ReactNode;
  eyebrow: readonly ReactNode[];
  headline: string;
  /** Lighter, after the headline. */
  more?: string;
  /** A long headline may take two lines, and be read whole. */
  wrap?: boolean;
  art?: ReactNode;
  actions?: ReactNode;
  footer?: ReactNode;
  /** In percent. */
  progress?: number;
  /** Moves a little, now and then. */
  attention?: boolean;
}

const ATTENTION_MS = 4000;

/** True while the strip moves. Endless animations would keep the window drawing frames through their rests. */
function useAttention(isWanted: boolean) {
  const [isMoving, setMoving] = useState(true);
  useEffect(() => {
    if (!isWanted) return;
    const timer = setInterval(() => setMoving(true), ATTENTION_MS);
    return () => clearInterval(timer);
  }, [isWanted]);
  return { isMoving: isWanted && isMoving, rest: () => setMoving(false) };
}

/** The one strip under the top bar. */
export function NoticeRail(props: NoticeRailProps) {
  const { tone, label, float, wrap, headline, more, progress, attention } = props;
  const t = useT();
  const [isOpen, setOpen] = useState(false);
  const { isMoving, rest } = useAttention(Boolean(attention));
  const { rail, text, actions, isClamped, actionsWidth, hasRoomForArt } = useRailFit();
  const style = { '--actions': `${actionsWidth}px` } as CSSProperties;
  return (
    <section
      ref={rail}
      className={styles.rail}
      style={style}
      data-tone={tone}
      data-float={float || undefined}
      data-attention={isMoving || undefined}
      // The sheen takes longer than the ripples.
      onAnimationEnd={({ pseudoElement }) => pseudoElement === '::before' && rest()}
      aria-label={label}
    >
      {props.art && hasRoomForArt && <div className={styles.art}>{props.art}</div>}
      <span className={styles.tile} aria-hidden>
        {props.tile}
      </span>
      <div className={styles.text} aria-live="polite">
        <small>
          {props.eyebrow.filter(Boolean).map((part, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the parts never change places.
            <Fragment key={index}>
              {index > 0 && <i>·</i>}
              {part}
            </Fragment>
          ))}
        </small>
        <p
          ref={text}
          className={cx(!wrap && styles.line, wrap && !isOpen && styles.clamped)}
          title={isClamped ? headline : undefined}
        >
          <b>{headline}</b> {more && <span>{more}</span>}
        </p>
        {props.footer}
      </div>
      <div ref={actions} className={styles.actions}>
        {wrap && !isOpen && isClamped && (
          <Button look="ghost" size="small" onClick={() => setOpen(true)}>
            {t('Read more')}
          </Button>
        )}
        {props.actions}
      </div>
      {progress !== undefined && <i className={styles.progress} style={{ width: `${progress}%` }} />}
    </section>
  );
}
