/*
 * Draws one page of voices under their section heads, with the search field, the shuffle button
 * and the pager around it. Filter, paging and measuring live in `browsing`; what the streamer
 * types, turns or picks goes back through callbacks. The grid's element is always rendered and
 * handed to `grid.setElement`, because its size has to be known before the pages can be laid out.
 * Gaps, heads and tiles take their sizes from the values used for packing, so styles that add
 * height would make a page overflow.
 */
import { Fragment, useEffect } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { focusOn } from '#launcher/kit/layers/focus.ts';
import { Pager } from '#launcher/kit/lists/pager.tsx';
import { useRovingFocus } from '#launcher/kit/lists/use-roving-focus.ts';
import { rich } from '#launcher/kit/rich-text.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { kindIcon, kindName, languageLabel, VOICE_TOTAL } from '../model/catalogue.ts';
import type { TtsIconName } from '../parts.tsx';
import { TtsIcon } from '../parts.tsx';
import { KindChips, LanguageMenu } from './filters.tsx';
import styles from './library.module.css';
import type { Group } from './pack-pages.ts';
import { GAP, HEAD_H } from './pack-pages.ts';
import type { SectionKey } from './sections.ts';
import { Tile } from './tile.tsx';
import type { Browsing } from './use-browsing.ts';

/**
 * Matches a tile whether it's selected or not. Both the arrow-key movement and the first focus
 * find tiles by this attribute, so a tile has to carry it in either state.
 */
const TILE = '[aria-pressed]';

interface Props {
  browsing: Browsing;
  narrow: boolean;
  /**
   * Null in global random mode, where no tile is marked as in use.
   */
  inUse: string | null;
  inUseLanguage: string | null;
  /**
   * Null while nothing plays, and also while the sound was started outside the chooser.
   */
  playingId: string | null;
  /** The second line of the random choice. */
  randomText: string;
  /**
   * Gets a voice id, or the id of the random choice.
   */
  onPick: (id: string) => void;
  onShuffle: () => void;
}

/** The listed voices, a page at a time. */
export function Library(props: Props) {
  const { browsing, narrow, inUse, inUseLanguage, playingId, randomText, onPick, onShuffle } = props;
  const t = useT();
  const { filter, browse, grid, page, pageCount, turnTo } = browsing;
  const { element, isMeasured } = grid;
  // Only the title, the tiles and the message for no matches use the trimmed query. The field
  // keeps the raw text, or a space typed between two words would vanish at once.
  const query = filter.query.trim();
  const language = t(languageLabel(filter.language));
  const listTitle = filter.isPool ? t('Random voice mix') : t('{language} voices', { language });
  const roving = useRovingFocus(element, TILE);
  // Once the grid is measured, the focus goes to the selected tile, or to the first one if the
  // selected tile isn't on this page. Page and filter are no dependencies, so typing a search or
  // turning a page doesn't pull the focus away.
  useEffect(() => {
    if (!isMeasured) return;
    focusOn(
      element?.querySelector<HTMLElement>('[aria-pressed=true]') ?? element?.querySelector<HTMLElement>(TILE),
    );
  }, [element, isMeasured]);

  // A search crosses languages, so the tiles name theirs only while there is a query.
  return (
    <section className={styles.library}>
      <header>
        {narrow && <LanguageMenu filter={filter} inUseLanguage={inUseLanguage} onBrowse={browse} />}
        <div className={styles.title}>
          <h2 className="ellipsis">{query ? t('Results for “{query}”', { query }) : listTitle}</h2>
          <p className="ellipsis">{t('Press ▶ to hear one. Nothing changes until you press Use.')}</p>
        </div>
        <div className={styles.search}>
          <SearchInput
            label={t('Search {count} voices', { count: VOICE_TOTAL })}
            value={filter.query}
            onChange={(typed) => browse({ query: typed })}
          />
        </div>
        <Button
          size="small"
          icon={<TtsIcon name="shuffle" />}
          title={t('Plays a random voice from this list and selects it, so you can press Use')}
          onClick={onShuffle}
        >
          {t('Shuffle')}
        </Button>
      </header>
      {narrow && <KindChips filter={filter} onBrowse={browse} />}
      <div
        ref={grid.setElement}
        className={styles.grid}
        style={{ gridTemplateColumns: `repeat(${grid.columns}, minmax(0, 1fr))`, gap: GAP }}
        {...roving}
      >
        {grid.groups.map((group) => (
          <Fragment key={group.section.key}>
            <SectionHead group={group} onNextPage={() => turnTo(page + 1)} />
            {group.ids.map((id) => (
              <Tile
                key={id}
                id={id}
                height={grid.tileHeight}
                selected={id === browsing.candidate}
                inUse={id === inUse}
                playing={id === playingId}
                showLang={query !== ''}
                randomText={randomText}
                onPick={() => onPick(id)}
              />
            ))}
          </Fragment>
        ))}
        {pageCount === 0 && (
          <p className={styles.none} role="status">
            {t('No voices match “{query}”.', { query })}
          </p>
        )}
      </div>
      <footer>
        <TtsIcon name="dice" size={15} />
        <p>{rich(t('In the {mix}'), { mix: <b>{t('Random voice mix')}</b> })}</p>
        {pageCount > 1 && (
          <Pager
            page={page}
            pages={pageCount}
            dots
            previousLabel={t('Previous page')}
            nextLabel={t('Next page')}
            onPage={turnTo}
          />
        )}
      </footer>
    </section>
  );
}

/**
 * The three fixed keys have to be dealt with first. What remains is a kind of voice, which is what
 * `kindIcon` and `kindName` accept, so a new fixed key needs its own case above the last line.
 */
function headOf(key: SectionKey, t: Translate): [icon: TtsIconName, title: string] {
  if (key === 'viewer') return ['star', t('For this viewer')];
  if (key === 'pool') return ['dice', t('Random voice mix')];
  return key === 'results' ? ['search', t('Results')] : [kindIcon(key), t(kindName(key))];
}

/**
 * Heads a section, or the part of it on this page, as a long section can run over several pages.
 * `before` counts its voices on earlier pages, and `ids` holds those shown here.
 */
function SectionHead({
  group: { section, before, ids },
  onNextPage,
}: {
  group: Group;
  onNextPage: () => void;
}) {
  const t = useT();
  const [icon, title] = headOf(section.key, t);
  // Of 19 voices, a first page with 12 leaves 19 - 0 - 12 = 7 for later. The next page has 12
  // before it and shows 7, so nothing is left and the link goes.
  const after = section.ids.length - before - ids.length;
  // Packing reckons with exactly this height, so a head that grew with its text would push the
  // last row off the page.
  return (
    <div className={styles.head} style={{ height: HEAD_H }}>
      <TtsIcon name={icon} size={16} />
      <h3>{title}</h3>
      {section.key !== 'viewer' && <span>{section.ids.length}</span>}
      {before > 0 && <span>· {t('{count} on the page before', { count: before })}</span>}
      {after > 0 && (
        <>
          ·
          <Button look="link" onClick={onNextPage} data-repeated>
            {t('{count} more on the next page', { count: after })}
            <TtsIcon name="right" />
          </Button>
        </>
      )}
    </div>
  );
}
