/*
 * Offers the sort orders in a menu and shows the current one on its button. The parent owns the
 * chosen SoundSort and gets a new one through `onChange`; its `compare` goes straight into an
 * array sort. The check mark goes by identity, so `sort` has to be one of the objects in SORTS and
 * not a copy.
 */
import { Button } from '#launcher/kit/button.tsx';
import { QgMenuItem, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { getLocale, useT } from '#launcher/kit/text.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import { SIcon } from '../parts.tsx';

export interface SoundSort {
  /**
   * Doubles as the React key of the menu item, so no two orders may share a label.
   */
  label: TextKey;
  compare: (a: AudioUpload, b: AudioUpload) => number;
}

export const NEWEST_FIRST: SoundSort = {
  label: textKey('Newest'),
  // Compares the dates as text, which matches their order in time as long as they share a sortable
  // format such as ISO 8601.
  compare: (a, b) => b.createdAt.localeCompare(a.createdAt),
};
/**
 * For sizes 300 and 500, `b - a` is 200. A positive result puts the larger file first.
 */
const SORTS: SoundSort[] = [
  NEWEST_FIRST,
  { label: textKey('Oldest'), compare: (a, b) => a.createdAt.localeCompare(b.createdAt) },
  { label: textKey('Name'), compare: (a, b) => a.originalName.localeCompare(b.originalName, getLocale()) },
  { label: textKey('Largest'), compare: (a, b) => b.sizeBytes - a.sizeBytes },
];

export function SortMenu({
  sort,
  onChange,
  className,
}: {
  sort: SoundSort;
  onChange: (sort: SoundSort) => void;
  className?: string;
}) {
  const t = useT();
  const menu = useMenu();
  return (
    <>
      <Button
        look="ghost"
        size="small"
        className={className}
        aria-label={t('Sort: {order}', { order: t(sort.label) })}
        {...menu.button()}
      >
        {t(sort.label)}
        <SIcon name="down" size={14} />
      </Button>
      {menu.anchor && (
        <QgPopover anchor={menu.anchor} align="right" label={t('Sort')} onClose={menu.close}>
          {SORTS.map((option) => (
            <QgMenuItem
              key={option.label}
              checked={option === sort}
              onClick={menu.choose(() => onChange(option))}
            >
              {t(option.label)}
            </QgMenuItem>
          ))}
        </QgPopover>
      )}
    </>
  );
}
