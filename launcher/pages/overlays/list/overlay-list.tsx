import { memo, useEffect, useRef, useState } from 'react';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { focusedElement } from '#launcher/kit/layers/focus.ts';
import { useScrollCut } from '#launcher/kit/lists/use-scroll-cut.ts';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { reveal } from '#launcher/kit/reveal.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { OVERLAY_CATALOG, OVERLAY_TYPE_META, POPULAR_TYPES } from '#shared/stream-overlays/catalog.ts';
import type { StreamOverlay } from '#shared/stream-overlays/records.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { isGoalOverlay } from '../families.ts';
import { OvlIcon } from '../icons.tsx';
import { TypeIcon } from '../parts.tsx';
import type { SampleGifts } from '../preview/samples.ts';
import styles from './list.module.css';
import { OverlayThumb } from './thumb.tsx';

/** The popular types, in catalogue order. */
export const QUICK_ADDS = OVERLAY_CATALOG.filter(({ id }) => POPULAR_TYPES.includes(id));

export interface AddProps {
  art: string | null;
  isCreating: boolean;
  onCreate: (type: StreamOverlayType) => void;
  /** Opens the type picker. */
  onBrowse: () => void;
}

interface Props extends AddProps {
  gifts: SampleGifts;
  overlays: readonly StreamOverlay[];
  selectedId: string | undefined;
  limitReached: boolean;
  onSelect: (id: string) => void;
}

function subLine(overlay: StreamOverlay, t: Translate): string {
  const type = t(OVERLAY_TYPE_META[overlay.type].name);
  if (!isGoalOverlay(overlay)) return type;
  const n = overlay.games.length;
  if (n === 0) return t('{type} · every game', { type });
  return n === 1 ? t('{type} · 1 game', { type }) : t('{type} · {n} games', { type, n });
}

/**
 * What created, copied or deleted an overlay loses the focus: its button is disabled meanwhile, or goes with the old
 * editor. The current row takes it.
 */
function useFocusOnCurrent(selectedId: string | undefined, isCreating: boolean) {
  const list = useRef<HTMLElement>(null);
  const shown = useRef({ selectedId, isCreating });
  useEffect(() => {
    const before = shown.current;
    shown.current = { selectedId, isCreating };
    const isSettled = before.selectedId !== selectedId || (before.isCreating && !isCreating);
    if (isSettled && !focusedElement())
      list.current?.querySelector<HTMLElement>('[aria-current=true]')?.focus();
  }, [selectedId, isCreating]);
  return list;
}

export const OverlayList = memo(function OverlayList(props: Props) {
  const { overlays, selectedId, art, gifts, isCreating, limitReached, onSelect, onBrowse } = props;
  const t = useT();
  const list = useFocusOnCurrent(selectedId, isCreating);
  const [rows, setRows] = useState<HTMLElement | null>(null);
  useScrollCut(rows);
  const newButton = (
    <Button
      size="small"
      className={styles.new}
      icon={<OvlIcon name="plus" />}
      aria-label={t('New overlay')}
      title={limitReached ? t('You have the most overlays you can make') : t('New overlay')}
      busy={isCreating}
      disabled={isCreating || limitReached}
      onClick={onBrowse}
    >
      <span>{t('New')}</span>
    </Button>
  );

  return (
    <aside ref={list} className={styles.side} aria-label={t('Your overlays')}>
      <Card
        className={styles.card}
        title={t('Your overlays')}
        count={overlays.length || undefined}
        action={newButton}
      >
        {overlays.length === 0 ? (
          <EmptyState icon={<OvlIcon name="layers" />} title={t('No overlays yet')}>
            {t('Make one on the right. Each one gets its own link for your stream.')}
          </EmptyState>
        ) : (
          <>
            <ul ref={setRows} className={styles.rows}>
              {overlays.map((overlay) => (
                <li key={overlay.id} ref={overlay.id === selectedId ? reveal : undefined}>
                  <button
                    type="button"
                    aria-current={overlay.id === selectedId}
                    onClick={() => onSelect(overlay.id)}
                  >
                    <OverlayThumb overlay={overlay} art={art} gifts={gifts} />
                    <b className="ellipsis" title={overlay.name}>
                      {overlay.name}
                    </b>{' '}
                    <small className={styles.subLine} title={subLine(overlay, t)}>
                      {subLine(overlay, t)}
                    </small>{' '}
                    <small className={styles.state} data-on={overlay.enabled}>
                      {overlay.enabled ? t('On') : t('Off')}
                    </small>
                  </button>
                </li>
              ))}
            </ul>
            <AddCard {...props} />
          </>
        )}
      </Card>
    </aside>
  );
});

function AddCard({ isCreating, limitReached, onCreate, onBrowse }: Props) {
  const t = useT();
  const disabled = isCreating || limitReached;
  return (
    <div className={styles.add}>
      <p>{limitReached ? t('You have the most overlays you can make') : t('Add an overlay')}</p>
      {QUICK_ADDS.map(({ id, meta }) => (
        <div key={id} className={styles.addRow}>
          <TypeIcon icon={meta.icon} />
          <div>
            <b className="two-lines">{t(meta.name)}</b>
            <small className="two-lines" title={t(meta.short)}>
              {t(meta.short)}
            </small>
          </div>
          <IconButton
            look="ghost"
            size="small"
            label={t('Add a {type}', { type: t(meta.name) })}
            disabled={disabled}
            onClick={() => onCreate(id)}
          >
            <OvlIcon name="plus" />
          </IconButton>
        </div>
      ))}
      <Button
        look="quiet"
        size="small"
        icon={<OvlIcon name="layers" />}
        disabled={disabled}
        onClick={onBrowse}
      >
        <span className="ellipsis">{t('See all {n} types', { n: OVERLAY_CATALOG.length })}</span>
        <OvlIcon name="right" />
      </Button>
    </div>
  );
}
