import type { ReactNode } from 'react';
import { IconTile } from '#launcher/kit/icon-tile.tsx';
import type { OvlIconName } from './icons.tsx';
import { OvlIcon } from './icons.tsx';
import styles from './parts.module.css';

export const TypeIcon = ({ icon, size }: { icon: OvlIconName; size?: number }) => (
  <IconTile accent>
    <OvlIcon name={icon} size={size} />
  </IconTile>
);

export const Tag = ({
  icon,
  title,
  children,
}: {
  icon?: OvlIconName;
  title?: string;
  children: ReactNode;
}) => (
  <span className={styles.tag} title={title}>
    {icon && <OvlIcon name={icon} size={13} />}
    <span className="ellipsis">{children}</span>
  </span>
);

/** The game's art, dimmed, behind a preview. It fills its positioned parent. */
export const Scenery = ({ art }: { art: string | null }) =>
  art && <span className={styles.scenery} style={{ backgroundImage: `url(${JSON.stringify(art)})` }} />;
