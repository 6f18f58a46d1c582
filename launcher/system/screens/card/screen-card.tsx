import type { ReactNode } from 'react';
import { useId } from 'react';
import type { QsIconName } from '#launcher/kit/icons/screen-icons.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import styles from './screen-card.module.css';

interface Props {
  /** Interrupts what a screen reader says. */
  isAlert?: boolean;
  glyph: ReactNode;
  /** A word or two beside the glyph. */
  tag?: { icon: QsIconName; text: string };
  title: string;
  lede: string;
  /** A second sentence, which goes first when the window is small. */
  extra?: string;
  /** In the order of `KeepLine`, `Actions`, `Hint`, `TechDetails` and a tile, after what is the screen's own. */
  children: ReactNode;
  footer: ReactNode;
}

/** What a screen says and offers. Its title takes the focus, so that it is read aloud. */
export function ScreenCard({ isAlert, glyph, tag, title, lede, extra, children, footer }: Props) {
  const titleId = useId();
  const titleRef = useFocusOnMount<HTMLHeadingElement>();
  return (
    <section className={styles.card} role={isAlert ? 'alert' : undefined} aria-labelledby={titleId}>
      <div className={styles.top}>
        {glyph}
        {tag && (
          <span className={styles.tag}>
            <QsIcon name={tag.icon} />
            {tag.text}
          </span>
        )}
      </div>
      <h1 id={titleId} ref={titleRef} tabIndex={-1}>
        {title}
      </h1>
      <p className={styles.lede}>
        {lede}
        {extra && <span> {extra}</span>}
      </p>
      {children}
      {footer}
    </section>
  );
}

/** What the streamer needn't worry about. */
export const KeepLine = ({ children }: { children: ReactNode }) => (
  <p className={styles.keep}>
    <QsIcon name="check" />
    {children}
  </p>
);

export const Actions = ({ children }: { children: ReactNode }) => (
  <div className={styles.actions}>{children}</div>
);

/** Says what the buttons do. */
export const Hint = ({ children }: { children: ReactNode }) => <p className={styles.hint}>{children}</p>;

/** Stands in the button that the Enter key presses. */
export const EnterCap = () => (
  <span className={styles.enter} title="Enter">
    <QsIcon name="enter" />
  </span>
);
