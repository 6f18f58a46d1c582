import type { ReactNode } from 'react';
import type { Drawing } from '#launcher/kit/icons/drawing.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { cast, lock, shield } from '#launcher/kit/icons/shapes.ts';
import { Rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './link-guide.module.css';

interface LinkRowProps {
  /** Masked as the page masks it: streamers often broadcast this window. */
  text: string;
  /** Its name for screen readers, in place of the bullets. */
  label?: string;
  /** For the real link after a failed copy, when it must be copied by hand. */
  isSelectable?: boolean;
  /** The copy button. */
  children: ReactNode;
}

export const GuideLinkRow = ({ text, label, isSelectable, children }: LinkRowProps) => (
  <div className={styles.link}>
    <Glyph drawing={lock} size={16} />
    <code
      className={cx('ellipsis', isSelectable && styles.selectable)}
      {...(label && { role: 'img', 'aria-label': label })}
    >
      {text}
    </code>
    {children}
  </div>
);

/** The size to give the browser source. */
export function GuideSize({ width, height, label }: { width: number; height: number; label?: string }) {
  const t = useT();
  return (
    <div className={styles.size}>
      <div>
        {label && <small>{label}</small>}
        <b>{`${width}\u00a0×\u00a0${height}`}</b>
      </div>
      <p>{t('LIVE Studio uses this size by default. OBS asks you to enter it.')}</p>
    </div>
  );
}

const Program = ({ name, steps, note }: { name: string; steps: readonly string[]; note?: string }) => (
  <section className={styles.program}>
    <h3>
      <Glyph drawing={cast} size={18} />
      {name}
    </h3>
    <ol>
      {steps.map((step) => (
        <li key={step}>
          <Rich text={step} />
        </li>
      ))}
    </ol>
    {note && <p>{note}</p>}
  </section>
);

/** Each program's steps, already looked up; runs between `**` are bold. */
export function GuideSteps({ obs, liveStudio }: { obs: readonly string[]; liveStudio: readonly string[] }) {
  const t = useT();
  return (
    <div className={styles.programs}>
      <Program name="OBS Studio" steps={obs} />
      <Program
        name="TikTok LIVE Studio"
        steps={liveStudio}
        note={t('Menu names can differ between LIVE Studio versions.')}
      />
    </div>
  );
}

/** One line with an icon; a shield by default. */
export const GuideTip = ({ icon = shield, children }: { icon?: Drawing; children: ReactNode }) => (
  <div className={styles.tip}>
    <Glyph drawing={icon} size={16} />
    <div>{children}</div>
  </div>
);

/** A numbered stage of a longer guide. */
export const GuideStage = ({
  number,
  title,
  children,
}: {
  number: number;
  title: string;
  children: ReactNode;
}) => (
  <section className={styles.stage}>
    <h3>
      <span>{number}</span>
      {title}
    </h3>
    {children}
  </section>
);
