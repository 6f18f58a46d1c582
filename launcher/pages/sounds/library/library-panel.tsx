/*
 * Puts together the sound library: drop zone, filter, sort, search, list and delete dialog. The
 * catalogue's sounds go through the chosen filter, then the name search, then the sort, and end up
 * in LibraryList. useLibraryUpload runs the uploads and holds their error. A row's delete button
 * only puts its sound into `deleting`, which opens the dialog. On a first run the tools are left
 * out and the drop zone moves below the list.
 */
import { useId, useState } from 'react';
import { IconButton } from '#launcher/kit/button.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import type { SoundsPageData } from '../model/use-page-data.ts';
import { PanelHead } from '../panels/panel-parts.tsx';
import { Note, SIcon } from '../parts.tsx';
import { DeleteSoundDialog } from './delete-sound-dialog.tsx';
import styles from './library.module.css';
import { LibraryList } from './library-list.tsx';
import { NEWEST_FIRST, SortMenu } from './sort-menu.tsx';
import { SoundDrop } from './sound-drop.tsx';
import { useLibraryUpload } from './use-library-upload.ts';

const SEARCH_FROM = 12;

type Filter = 'all' | 'used' | 'unused';

interface Props extends Pick<SoundsPageData, 'catalog' | 'usage'> {
  /** There is no rule yet. */
  firstRun: boolean;
}

export function LibraryPanel({ catalog, usage, firstRun }: Props) {
  const t = useT();
  const titleId = useId();
  const { sounds } = catalog;
  const upload = useLibraryUpload();
  // Kept as chosen even while the tools are hidden. `filter` is what the panel goes by, and it
  // falls back to 'all' for that time.
  const [chosenFilter, setFilter] = useState<Filter>('all');
  const [sort, setSort] = useState(NEWEST_FIRST);
  const [typed, setTyped] = useState('');
  const [deleting, setDeleting] = useState<AudioUpload | null>(null);

  const hasTools = !firstRun && sounds.length > 0;
  // Counts the whole library and not the matches, so the field can't vanish while typing narrows
  // the list. If deletions bring 12 sounds down to 11, the text is cleared during the render.
  // React then renders again at once, and the empty text keeps that from looping.
  const hasSearch = hasTools && sounds.length >= SEARCH_FROM;
  // Nothing may go on filtering once its control is gone.
  if (typed && !hasSearch) setTyped('');
  const filter = hasTools ? chosenFilter : 'all';
  const query = typed.trim();
  // All three lists are built whichever one is shown, because the filter buttons carry the counts
  // of the used and unused ones. A sound whose usage is null, undefined or an empty text counts as
  // unused.
  const filtered = {
    all: sounds,
    used: sounds.filter(({ id }) => usage.get(id)),
    unused: sounds.filter(({ id }) => !usage.get(id)),
  };
  // filter returns a new array, so sorting in place leaves the catalogue's own order alone. An
  // empty query matches each name. The list below is keyed by filter, sort label and query, so
  // changing one of them mounts it anew and folds it.
  const shown = filtered[filter]
    .filter(({ originalName }) => originalName.toLowerCase().includes(query.toLowerCase()))
    .sort(sort.compare);

  // Built once and placed in one of two spots, above the tools or, on a first run, below the list.
  const drop = (
    <SoundDrop
      size={firstRun ? 'large' : 'normal'}
      text={firstRun && sounds.length ? t('Drop more sounds or {choose}') : t('Drop sounds or {choose}')}
      chooseLabel={t('choose files')}
      busy={upload.busy}
      onChoose={upload.choose}
      onFiles={upload.drop}
    >
      <small>{t('MP3, WAV, OGG or WebM')}</small>
    </SoundDrop>
  );
  // Read only when the library has sounds but none is shown. Without a query it is the filter that
  // came up empty, for example 'unused' when all sounds are in use.
  const noMatch = query ? t('No sounds match “{query}”', { query }) : t('Nothing here yet.');

  return (
    <section className={styles.library} aria-labelledby={titleId}>
      <PanelHead
        icon="note"
        title={t('Your sounds')}
        titleId={titleId}
        summary={tCount(sounds.length, '{used} file', '{used} files', { used: sounds.length })}
      />
      <p className={styles.about}>
        {t("One library for the soundboard, jumpscares and your games' gift events.")}
      </p>
      {upload.error && (
        <div className={styles.failure}>
          <Note tone="bad">{upload.error}</Note>
          <IconButton label={t('Dismiss')} look="ghost" size="small" onClick={upload.dismiss}>
            <SIcon name="x" size={16} />
          </IconButton>
        </div>
      )}
      {!firstRun && drop}
      {hasTools && (
        <div className={styles.tools}>
          <Segmented<Filter>
            label={t('Show')}
            size="small"
            value={filter}
            onChange={setFilter}
            options={[
              { value: 'all', label: t('All'), count: sounds.length },
              {
                value: 'used',
                label: t('In use'),
                count: filtered.used.length,
                title: t('Used by the soundboard, a jumpscare, a game event or a webhook'),
              },
              {
                value: 'unused',
                label: t('Not used'),
                count: filtered.unused.length,
                title: t('Not used by the soundboard, a jumpscare, a game event or a webhook'),
              },
            ]}
          />
          <SortMenu className={styles.wideOnly} sort={sort} onChange={setSort} />
        </div>
      )}
      {hasSearch && (
        <SearchInput
          label={t('Search your sounds')}
          placeholder={tCount(sounds.length, 'Search {count} sound', 'Search {count} sounds')}
          value={typed}
          onChange={setTyped}
        />
      )}
      {shown.length > 0 && (
        <LibraryList
          key={[filter, sort.label, query].join('|')}
          sounds={shown}
          usage={usage}
          onDelete={setDeleting}
        />
      )}
      {shown.length === 0 && !firstRun && (
        <p className={styles.empty} role="status">
          {sounds.length ? noMatch : t('No audio files uploaded yet.')}
        </p>
      )}
      {firstRun && drop}
      {firstRun && (
        <Note icon="bulb">
          <b>{t('Tip:')}</b>{' '}
          {t(
            'short clips (1–3 s) work best on stream. One file can play for a gift, a jumpscare and a game event.',
          )}
        </Note>
      )}
      <Note icon="shield" className={styles.foot}>
        {t('Deleting a sound asks first and names everything that uses it.')}
      </Note>
      {deleting && (
        <DeleteSoundDialog sound={deleting} giftMap={catalog.giftMap} onClose={() => setDeleting(null)} />
      )}
    </section>
  );
}
