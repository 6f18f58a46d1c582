import type { ReactNode } from 'react';
import { Fragment, useLayoutEffect, useRef, useState } from 'react';
import { Button } from '../../../kit/button.tsx';
import { useT } from '../../../kit/text.ts';
import styles from './notice-rail.module.css';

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

function useClamped(isFree: boolean) {
  const ref = useRef<HTMLParagraphElement>(null);
  const [isClamped, setClamped] = useState(false);
  useLayoutEffect(() => {
    const text = ref.current;
    if (!text || isFree) return setClamped(false);
    const measure = () => setClamped(text.scrollHeight > text.clientHeight + 1);
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(text);
    return () => observer.disconnect();
  }, [isFree]);
  return { ref, isClamped };
}

/** The one strip under the top bar. */
export function NoticeRail(props: NoticeRailProps) {
  const {
    tone,
    label,
    float,
    tile,
    eyebrow,
    headline,
    more,
    wrap,
    art,
    actions,
    footer,
    progress,
    attention,
  } = props;
  const t = useT();
  const [isOpen, setOpen] = useState(false);
  const { ref, isClamped } = useClamped(!wrap || isOpen);
  return (
    <section
      className={styles.rail}
      data-tone={tone}
      data-float={float || undefined}
      data-attention={attention || undefined}
      aria-label={label}
    >
      {art && <div className={styles.art}>{art}</div>}
      <span className={styles.tile} aria-hidden>
        {tile}
      </span>
      <div className={styles.text} aria-live="polite">
        <small>
          {eyebrow.filter(Boolean).map((part, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the parts never change places.
            <Fragment key={index}>
              {index > 0 && <i>·</i>}
              {part}
            </Fragment>
          ))}
        </small>
        <p
          ref={ref}
          className={wrap ? (isOpen ? undefined : styles.clamped) : styles.line}
          title={isClamped ? headline : undefined}
        >
          <b>{headline}</b> {more && <span>{more}</span>}
        </p>
        {footer}
      </div>
      <div className={styles.actions}>
        {isClamped && (
          <Button look="ghost" size="small" onClick={() => setOpen(true)}>
            {t('Read more')}
          </Button>
        )}
        {actions}
      </div>
      {progress !== undefined && <i className={styles.progress} style={{ width: `${progress}%` }} />}
    </section>
  );
}
