/*
 * Draws one row of the card list: a grip for reordering, a wide button that selects the card, and
 * an eye button that shows or hides it on the banner. The row keeps no state. Pointer presses on
 * it and key presses on the grip go to the sort handlers shared by the list, and visibility
 * changes go out through onPatch. The memo pays off as long as the parent passes the same handlers
 * and callbacks from one render to the next.
 */
import { memo, useEffect, useRef } from 'react';
import { Unit } from '#launcher/features/pickers/gifts/price.tsx';
import { IconButton } from '#launcher/kit/button.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import type { SortHandlers } from '#launcher/kit/lists/use-sortable.ts';
import { sortableRow } from '#launcher/kit/lists/use-sortable.ts';
import { useT } from '#launcher/kit/text.ts';
import type { BannerEditorCard } from '../model/editor-cards.ts';
import { triggerTitle } from '../model/editor-cards.ts';
import type { BannerEditorModel } from '../model/use-banner-editor.ts';
import { BneIcon } from '../parts.tsx';
import { CardGlyph } from './card-glyph.tsx';
import styles from './cards.module.css';

interface Props {
  card: BannerEditorCard;
  isSelected: boolean;
  readOnly: boolean;
  /**
   * Id of the hidden help text that CardList renders once for the grips of its rows.
   */
  gripHelpId: string;
  sort: SortHandlers;
  onSelect: (id: string) => void;
  onPatch: BannerEditorModel['patchCard'];
}

export const CardRow = memo(function CardRow({
  card,
  isSelected,
  readOnly,
  gripHelpId,
  sort,
  onSelect,
  onPatch,
}: Props) {
  const t = useT();
  const format = useNumberFormat();
  const row = useRef<HTMLLIElement>(null);
  // With 'nearest' a row already in full view stays put. The effect also runs on mount, so a card
  // that starts out selected is brought into view.
  useEffect(() => {
    if (isSelected) row.current?.scrollIntoView({ block: 'nearest' });
  }, [isSelected]);

  const { id, eventLabel: name, showOnBanner: isShown } = card;
  // Each entry is a text or false, and the falsy ones are filtered out on display. The first two
  // exclude each other, so a hidden, renamed card without its name reads "Hidden · Renamed".
  const tags = [
    !isShown && t('Hidden'),
    isShown && !card.showText && t('Name hidden'),
    card.renamed && t('Renamed'),
  ];
  // A shown card gets undefined for data-hidden, because React would write false out as the text
  // "false" and a selector on the bare attribute would still match. The eye button stops its
  // pointerdown from bubbling, so pressing it doesn't reach the row's sort handler.
  return (
    <li
      ref={row}
      className={styles.row}
      data-hidden={!isShown || undefined}
      onPointerDown={sort.onPointerDown}
      {...sortableRow(id)}
    >
      <button
        type="button"
        className={styles.grip}
        aria-label={t('Move {name}', { name })}
        aria-describedby={gripHelpId}
        title={t('Drag to reorder')}
        disabled={readOnly}
        onKeyDown={sort.onKeyDown}
      >
        <BneIcon name="grip" size={16} />
      </button>
      <button
        type="button"
        className={styles.pick}
        data-pick={id}
        aria-pressed={isSelected}
        onClick={() => onSelect(id)}
      >
        <CardGlyph card={card} />
        <b className="ellipsis" title={name}>
          {name}
        </b>
        <small>
          <span className="ellipsis">{triggerTitle(card, t)}</span>
          {card.coins !== null && (
            <>
              {' · '}
              <Unit platform={card.platform} />
              {format(card.coins)}
            </>
          )}
          {tags.some(Boolean) && <em className="ellipsis">· {tags.filter(Boolean).join(' · ')}</em>}
        </small>
      </button>
      <IconButton
        label={isShown ? t('Hide {name} on the banner', { name }) : t('Show {name} on the banner', { name })}
        title={isShown ? t('On the banner: click to hide') : t('Hidden: click to show')}
        look="ghost"
        size="small"
        aria-pressed={!isShown}
        disabled={readOnly}
        onPointerDown={(event) => event.stopPropagation()}
        onClick={() => onPatch(id, { showOnBanner: !isShown })}
      >
        <BneIcon name={isShown ? 'eye' : 'eyeoff'} />
      </IconButton>
    </li>
  );
});
