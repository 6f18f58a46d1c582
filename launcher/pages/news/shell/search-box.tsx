/*
 * Draws the search field of the news page around a query that the parent owns. Typing, the clear
 * button and Escape all report through `onQuery`. The parent also supplies the ref, so it can
 * reach the input from outside.
 */
import type { RefObject } from 'react';
import { IconButton } from '#launcher/kit/button.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useT } from '#launcher/kit/text.ts';
import { NIcon } from '../parts/icons.ts';
import styles from './shell.module.css';

interface Props {
  field: RefObject<HTMLInputElement | null>;
  query: string;
  onQuery: (query: string) => void;
}

/** In a narrow window it is no more than its icon, until it has the focus or a text. */
export function SearchBox({ field, query, onQuery }: Props) {
  const t = useT();
  const label = t('Search news and updates');
  return (
    <search className={styles.search} title={label} data-filled={query !== '' || undefined}>
      <TextInput
        ref={field}
        label={label}
        placeholder={label}
        icon={<NIcon name="search" />}
        value={query}
        onChange={onQuery}
        onKey={(event) => {
          // The handler is also given key events other than keydown, so the type is tested to act
          // once per press.
          if (event.type !== 'keydown' || event.key !== 'Escape') return;
          event.preventDefault();
          // Both steps are needed for a narrow window to fold the field back to its icon: either a
          // remaining text or the focus would hold it open.
          onQuery('');
          event.currentTarget.blur();
        }}
        trailing={
          query.trim() ? (
            <IconButton label={t('Clear search')} look="ghost" size="small" onClick={() => onQuery('')}>
              <NIcon name="x" />
            </IconButton>
          ) : (
            <kbd>{t('Ctrl K')}</kbd>
          )
        }
      />
    </search>
  );
}
