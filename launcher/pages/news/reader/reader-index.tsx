/*
 * Lists the news items beside the reader, one window of whole rows at a time instead of a
 * scrolling list. The measured height of the list and the open item's position give the first row,
 * unless the pager has chosen one. A click on a row calls onRead, and the new current key then
 * places the window afresh.
 */
import { useState } from 'react';
import { useT } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { cx } from '#shared/cx.ts';
import type { NewsFeedItem } from '../feed/feed.ts';
import { ItemIcon } from '../parts/art.tsx';
import { OnlyMine, RangePager } from '../parts/controls.tsx';
import { useItemNames, useNewsEnv } from '../parts/env.ts';
import panel from '../parts/surfaces.module.css';
import { Count, dotted, Meta, NewMark } from '../parts/text.tsx';
import { HEADING_HEIGHT, ITEM_HEIGHT, indexRows, startAround, startBefore } from './index-window.ts';
import styles from './sides.module.css';

interface Props {
  items: readonly NewsFeedItem[];
  current: string;
  mine: boolean;
  onMine: (mine: boolean) => void;
}

export function ReaderIndex({ items, current, mine, onMine }: Props) {
  const t = useT();
  const { dates, onRead } = useNewsEnv();
  const names = useItemNames();
  // The element is kept in state and not in a ref object, because its arrival must cause a render
  // that hands it to useBoxSize.
  const [list, setList] = useState<HTMLElement | null>(null);
  const { height } = useBoxSize(list);

  // The pager may leave the open item out of view, until the item, the list or the height changes.
  const situation = [current, items.length, height].join();
  // The start is stored with the situation it was chosen in, so a later render can tell that it is
  // out of date.
  const [paged, setPaged] = useState<{ situation: string; start: number } | null>(null);
  // Setting state during render makes React render again before it shows anything, so the old page
  // never flashes up. The condition is false once paged is null, which ends the loop.
  if (paged && paged.situation !== situation) setPaged(null);
  // An open item that the filter has removed gives -1, for which startAround returns 0.
  const position = items.findIndex(({ key }) => key === current);
  const start = paged?.start ?? startAround(items, position, height);
  const rows = indexRows(items, start, height);

  // The inline heights must be the constants that indexRows subtracts, or the rows would no longer
  // fill the list as calculated. A start of 6 with three rows reads 7 to 9, and the next page
  // starts at 9.
  return (
    <nav className={cx(panel.panel, styles.index)} aria-label={t('All news and updates')}>
      <header className={panel.head}>
        <h2>{t('Everything')}</h2>
        <Count>{items.length}</Count>
        <OnlyMine mine={mine} onMine={onMine} />
      </header>
      <ol ref={setList}>
        {rows.map(({ item, heading }) => (
          <li key={item.key}>
            {heading && (
              <h3 className={panel.caption} style={{ height: HEADING_HEIGHT }}>
                {dates.month(heading)}
              </h3>
            )}
            <button
              type="button"
              style={{ height: ITEM_HEIGHT }}
              title={names.title(item)}
              aria-current={item.key === current || undefined}
              onClick={() => onRead(item.key)}
            >
              <ItemIcon item={item} />
              <span>
                <b className="ellipsis">{names.name(item)}</b>
                <Meta>
                  <span className="ellipsis">
                    {dotted(
                      item.kind === 'post' ? t('News') : t('Update v{version}', { version: item.version }),
                      dates.day(item.time),
                    )}
                  </span>
                  <NewMark of={item} />
                </Meta>
              </span>
            </button>
          </li>
        ))}
      </ol>
      <RangePager
        from={rows.length ? start + 1 : 0}
        to={start + rows.length}
        total={items.length}
        onPage={(direction) =>
          setPaged({
            situation,
            start: direction > 0 ? start + rows.length : startBefore(items, start, height),
          })
        }
      />
    </nav>
  );
}
