import type { CSSProperties, ReactNode } from 'react';
import type { Reveal } from '#launcher/kit/lists/use-choice-list.ts';
import { useChoiceList } from '#launcher/kit/lists/use-choice-list.ts';
import { LoadBoundary } from '#launcher/kit/load-boundary.tsx';
import { Skeleton } from '#launcher/kit/skeleton.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import styles from './gift-picker.module.css';

interface Props {
  label: string;
  gifts: readonly Gift[];
  chosenId: string | null;
  resetKey: string;
  reveal?: Reveal;
  /** A tile before the gifts. */
  lead?: ReactNode;
  /** Shown while there is no gift. */
  emptyText?: string;
  style?: CSSProperties;
  renderTile: (gift: Gift) => ReactNode;
}

/** The scrolling grid of every gift picker. */
export function GiftTiles({ label, gifts, lead, emptyText, style, renderTile, ...list }: Props) {
  const { visible, listProps } = useChoiceList(gifts, { ...list, idOf: ({ id }) => id });
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset scrolls an inner box of its own, which can't be measured.
    <div role="group" aria-label={label} className={styles.tiles} style={style} {...listProps}>
      {lead}
      {visible.map(renderTile)}
      {gifts.length === 0 && emptyText && (
        <p className={styles.empty} role="status">
          {emptyText}
        </p>
      )}
    </div>
  );
}

const SKELETON_TILES = Array.from({ length: 60 }, (_, index) => index);

/** Around whatever reads the gift catalogue for a picker: its loading and its failed state. */
export function GiftsBoundary({ children }: { children: ReactNode }) {
  const t = useT();
  const skeleton = (
    <div className={styles.picker} role="status" aria-label={t('Loading…')} aria-busy>
      <Skeleton height="var(--field)" />
      <div className={cx(styles.tiles, styles.skeleton)}>
        {SKELETON_TILES.map((tile) => (
          <Skeleton key={tile} height="100%" />
        ))}
      </div>
    </div>
  );
  return (
    <LoadBoundary errorTitle={t("Couldn't load the gifts")} skeleton={skeleton}>
      {children}
    </LoadBoundary>
  );
}
