import type { ReactNode } from 'react';
import type { QsIconName } from '#launcher/kit/icons/screen-icons.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import styles from './tile.module.css';

interface Props {
  icon: QsIconName;
  title: string;
  children: ReactNode;
  /** Opened outside the application. Without it the tile only says something. */
  href?: string;
  /** Stands at the end. */
  aside: ReactNode;
}

/** Where else there is help. */
export function HelpTile({ icon, title, children, href, aside }: Props) {
  const content = (
    <>
      <span className={styles.badge}>
        <QsIcon name={icon} />
      </span>
      <span className={styles.text}>
        <b>{title}</b>
        {children}
      </span>
      <span className={styles.aside}>{aside}</span>
    </>
  );
  if (!href)
    return (
      <div className={styles.tile} data-tile>
        {content}
      </div>
    );
  return (
    <a className={styles.tile} data-tile href={href} target="_blank" rel="noreferrer">
      {content}
    </a>
  );
}

interface DiscordTileProps {
  title: string;
  children: ReactNode;
  href: string;
  /** What a press does. */
  cta: string;
}

export const DiscordTile = ({ cta, ...tile }: DiscordTileProps) => (
  <HelpTile
    icon="discord"
    aside={
      <>
        {cta}
        <QsIcon name="ext" />
      </>
    }
    {...tile}
  />
);
