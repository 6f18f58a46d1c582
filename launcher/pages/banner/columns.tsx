import type { ReactNode } from 'react';
import { useState } from 'react';
import { Tabs } from '#launcher/kit/tabs.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './banner.module.css';
import { BneIcon } from './parts.tsx';

type Pane = 'cards' | 'look';

interface Props {
  isNarrow: boolean;
  isEditing: boolean;
  cardCount: number;
  /** A tab was chosen, which ends the editing of a card. */
  onTab: () => void;
  cards: ReactNode;
  centre: ReactNode;
  /** The look or the card editor. */
  side: ReactNode;
}

/** Three columns, or the centre and one side column with tabs. */
export function Columns({ isNarrow, isEditing, cardCount, onTab, cards, centre, side }: Props) {
  const t = useT();
  const [pane, setPane] = useState<Pane>('cards');
  const showsSide = !isNarrow || isEditing || pane === 'look';
  const sideColumn = showsSide && <div className={styles.side}>{side}</div>;
  const label = (icon: 'cards' | 'palette', name: string) => (
    <>
      <BneIcon name={icon} />
      {name}
    </>
  );
  return (
    <div className={styles.columns} data-narrow={isNarrow || undefined}>
      {!isNarrow && cards}
      <div className={styles.centre}>{centre}</div>
      {isNarrow ? (
        <div className={styles.tabbed}>
          <Tabs<Pane>
            label={t('Banner overlay')}
            tabs={[
              { id: 'cards', label: label('cards', t('Cards')), count: cardCount },
              { id: 'look', label: label('palette', t('Look')) },
            ]}
            active={isEditing ? 'cards' : pane}
            onChange={(tab) => {
              onTab();
              setPane(tab);
            }}
          >
            {/* Stays mounted, to keep its scroll position while a card is edited. */}
            <div hidden={showsSide}>{cards}</div>
            {sideColumn}
          </Tabs>
        </div>
      ) : (
        sideColumn
      )}
    </div>
  );
}
