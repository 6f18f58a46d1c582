import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import { Button } from '../button.tsx';
import { QlIcon } from '../icons/launcher-icons.tsx';
import styles from './back-button.module.css';

interface Props {
  title?: string;
  /** It lies on a picture, and needs a ground of its own. */
  overArt?: boolean;
  onClick: () => void;
  children: ReactNode;
}

/** A page's way back. */
export const BackButton = ({ overArt, ...button }: Props) => (
  <Button
    look="quiet"
    size="small"
    className={cx(styles.back, overArt && styles.overArt)}
    icon={<QlIcon name="chevleft" />}
    {...button}
  />
);
