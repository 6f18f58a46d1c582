/*
 * Shows the months as a row of buttons and moves those that don't fit into a menu. Every month
 * stays rendered in the row, so it can be measured again when the space changes; the measurement
 * only yields the keys to list in the menu. Picking a month in either place calls the same
 * callback.
 */
import type { ButtonHTMLAttributes } from 'react';
import { useState } from 'react';
import { QgMenuItem, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { MonthGroup } from '../feed/months.ts';
import { fitMonths } from '../fit/fit-board.ts';
import { mark } from '../fit/marks.ts';
import { useFitted } from '../fit/use-fitted.ts';
import { useDates } from '../parts/env.ts';
import { NIcon } from '../parts/icons.ts';
import styles from './board.module.css';

/**
 * The remaining props are spread last, so a caller's `className` would replace the month's own
 * styles. A month without updates is dimmed but stays clickable.
 */
export function MonthButton({
  month,
  ...button
}: ButtonHTMLAttributes<HTMLButtonElement> & { month: MonthGroup }) {
  const dates = useDates();
  return (
    <button type="button" className={cx(styles.month, !month.count && styles.dimmed)} {...button}>
      {dates.month(month.key)} <small>{month.count}</small>
    </button>
  );
}

interface Props {
  months: readonly MonthGroup[];
  activeMonth: string | null;
  onPick: (key: string) => void;
}

/** The months that fit, and a menu of the others. */
export function MonthStrip({ months, activeMonth, onPick }: Props) {
  const t = useT();
  const dates = useDates();
  // Keys of the months that the row had no room for, as last measured.
  const [folded, setFolded] = useState<readonly string[]>([]);
  const menu = useMenu();
  const { ref } = useFitted((strip) => {
    const keys = fitMonths(strip);
    // Compares the contents, because a new array with the same keys would still count as a change
    // to React and render the strip again after each measurement.
    if (keys.join() !== folded.join()) setFolded(keys);
  });
  return (
    <>
      <nav ref={ref} className={styles.months} aria-label={t('Jump to month')}>
        {months.map((month) => (
          <MonthButton
            key={month.key}
            month={month}
            {...mark('month')}
            data-month={month.key}
            aria-current={month.key === activeMonth || undefined}
            onClick={() => onPick(month.key)}
          />
        ))}
        <button type="button" className={styles.month} {...mark('earlier')} {...menu.button()}>
          {t('Earlier')}
          <NIcon name="down" size={14} />
        </button>
      </nav>
      {menu.anchor && (
        <QgPopover anchor={menu.anchor} label={t('Earlier months')} onClose={menu.close}>
          {months
            .filter(({ key }) => folded.includes(key))
            .map(({ key, count }) => (
              <QgMenuItem key={key} note={count} onClick={menu.choose(() => onPick(key))}>
                {dates.month(key)}
              </QgMenuItem>
            ))}
        </QgPopover>
      )}
    </>
  );
}
