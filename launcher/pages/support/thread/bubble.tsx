/*
 * Draws a chat message and the divider lines between messages. isOwn settles the speaker: an own
 * message says "You" and has no avatar, while others show the agent's name and picture or fall
 * back to the team's name and mark.
 */
import type { ComponentProps, ReactNode } from 'react';
import { useState } from 'react';
import { QsMark } from '#launcher/kit/icons/product-mark.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './bubble.module.css';

interface Props {
  isOwn?: boolean;
  /** The agent's; without it the team speaks. */
  name?: string;
  avatarUrl?: string;
  time?: string;
  /** Plain text. */
  text?: string;
  /** Attachments. */
  children?: ReactNode;
}

/** One message of a chat. */
export function Bubble({ isOwn, name, avatarUrl, time, text, children }: Props) {
  const t = useT();
  // "|| undefined" drops the attribute altogether; a data-own="false" would still match a
  // [data-own] selector.
  return (
    <div className={styles.message} data-own={isOwn || undefined}>
      {!isOwn && <AgentAvatar src={avatarUrl} />}
      <div className={styles.content}>
        <small>
          <b>{isOwn ? t('You') : (name ?? t('Kelvori team'))}</b> {time}
        </small>
        {text && <p dir="auto">{text}</p>}
        {children && <div className={styles.files}>{children}</div>}
      </div>
    </div>
  );
}

function AgentAvatar({ src }: { src?: string }) {
  const [hasFailed, setFailed] = useState(false);
  if (!src || hasFailed) return <QsMark className={styles.avatar} />;
  return <img className={styles.avatar} src={src} alt="" draggable={false} onError={() => setFailed(true)} />;
}

/**
 * The spread comes last, so a className passed in would replace the divider's own.
 */
export const Divider = ({ isNew, ...line }: ComponentProps<'p'> & { isNew?: boolean }) => (
  <p className={styles.divider} data-new={isNew || undefined} {...line} />
);
