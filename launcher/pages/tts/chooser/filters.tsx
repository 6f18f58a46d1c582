/*
 * Offers the ways to narrow the list of voices: a language, the random mix, or a kind of voice.
 * Shared builders turn the current filter into choices, and the rail, the menu and the chips draw
 * them and report a click through `onBrowse`. The wide layout has everything in the rail, while
 * the narrow one splits it into a language menu and chips for the kinds. Nothing is stored here,
 * so what is marked as current follows from the filter alone.
 */
import type { ReactNode } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { QgMenuItem, QgMenuRule, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { voicesForLanguage } from '#shared/tts/voices.ts';
import { kindName, LANGUAGES_BY_SIZE, languageFlag, RANDOM_POOL } from '../model/catalogue.ts';
import { Flag, KindIcon, TtsIcon } from '../parts.tsx';
import styles from './chooser.module.css';
import type { Filter } from './sections.ts';
import { kindsOf } from './sections.ts';

interface Props {
  filter: Filter;
  /**
   * Null when no voice is in use, so that no language gets the "In use" mark.
   */
  inUseLanguage: string | null;
  onBrowse: (change: Partial<Filter>) => void;
}

/** One way to narrow the list, as the rail and the menu offer it. */
interface Choice {
  /**
   * Also the React key, so it must be unique within its group.
   */
  value: string;
  label: string;
  icon: Exclude<ReactNode, string>;
  count: number;
  isCurrent: boolean;
  isInUse?: boolean;
  /**
   * Only the fields that picking this choice sets; it goes to `onBrowse` as it is.
   */
  change: Partial<Filter>;
}

/**
 * Picking a language also resets the mix, the kind and the search. A kind kept from the last
 * language might not exist in the new one, and a search would still cross languages. While the mix
 * is shown no language is current, though the filter still holds one.
 */
const languageChoices = ({ filter, inUseLanguage }: Props, t: Translate): Choice[] =>
  LANGUAGES_BY_SIZE.map(({ code, label, count }) => ({
    value: code,
    label: t(label),
    icon: <Flag src={languageFlag(code)} />,
    count,
    isCurrent: !filter.isPool && code === filter.language,
    isInUse: code === inUseLanguage,
    change: { language: code, isPool: false, kind: 'All', query: '' },
  }));

/**
 * Clears the search but leaves language and kind out of the change, as the mix isn't listed by
 * either.
 */
const poolChoice = (filter: Filter, t: Translate): Choice => ({
  value: 'pool',
  label: t('Random mix'),
  icon: <TtsIcon name="dice" size={20} />,
  count: RANDOM_POOL.length,
  isCurrent: filter.isPool,
  change: { isPool: true, query: '' },
});

/** None for the mix and for search results, which aren't listed by kind. */
function kindChoices({ language, isPool, query }: Filter, t: Translate) {
  // Spaces alone are no search, so a query of two spaces still gives the kinds.
  if (isPool || query.trim()) return [];
  // `as const` keeps 'All' a literal type, so that the value can go into the filter as a kind.
  const all = { value: 'All', label: t('All'), icon: <TtsIcon name="wave" size={20} /> } as const;
  return [
    { ...all, count: voicesForLanguage(language).length },
    ...kindsOf(language).map(({ kind, voices }) => ({
      value: kind,
      label: t(kindName(kind)),
      icon: <KindIcon kind={kind} size={20} />,
      count: voices.length,
    })),
  ];
}

/**
 * Completes the kinds, which come without a mark or a change: the one equal to the filter's kind
 * is current, and picking one sends only the kind, so the language stays.
 */
export function LanguageRail(props: Props) {
  const t = useT();
  const { filter, onBrowse } = props;
  const kinds = kindChoices(filter, t);
  const button = ({ value, label, icon, count, isCurrent, isInUse, change }: Choice) => (
    <button key={value} type="button" aria-current={isCurrent} onClick={() => onBrowse(change)}>
      {icon}
      <span className="ellipsis">{label}</span> {isInUse && <em>{t('In use')}</em>} <small>{count}</small>
    </button>
  );
  return (
    <nav className={styles.rail} aria-label={t('Language')}>
      <h3>{t('Language')}</h3>
      {languageChoices(props, t).map(button)}
      <hr />
      {button(poolChoice(filter, t))}
      {kinds.length > 0 && <h3>{t('Kind of voice')}</h3>}
      {kinds.map((kind) =>
        button({ ...kind, isCurrent: kind.value === filter.kind, change: { kind: kind.value } }),
      )}
    </nav>
  );
}

export function LanguageMenu(props: Props) {
  const t = useT();
  const menu = useMenu();
  const languages = languageChoices(props, t);
  const pool = poolChoice(props.filter, t);
  // At most one is current, since the languages step back while the mix is shown. If the filter's
  // language isn't among the choices, there is none, and the button shows the general label
  // without an icon.
  const current = [...languages, pool].find(({ isCurrent }) => isCurrent);
  const item = ({ value, label, icon, count, isCurrent, isInUse, change }: Choice) => (
    <QgMenuItem
      key={value}
      icon={icon}
      checked={isCurrent}
      note={count}
      onClick={menu.choose(() => props.onBrowse(change))}
    >
      {label} {isInUse && <em className={styles.inUse}>{t('In use')}</em>}
    </QgMenuItem>
  );
  return (
    <>
      <Button size="small" icon={current?.icon} {...menu.button()}>
        {current?.label ?? t('Language')}
        <TtsIcon name="down" />
      </Button>
      {menu.anchor && (
        <QgPopover anchor={menu.anchor} label={t('Language')} onClose={menu.close}>
          {languages.map(item)}
          <QgMenuRule />
          {item(pool)}
        </QgPopover>
      )}
    </>
  );
}

export function KindChips({ filter, onBrowse }: Omit<Props, 'inUseLanguage'>) {
  const t = useT();
  const options = kindChoices(filter, t);
  // Without this, the mix and search results would get an empty row of chips.
  if (!options.length) return null;
  return (
    <Chips
      label={t('Kind of voice')}
      options={options}
      value={filter.kind}
      onChange={(kind) => onBrowse({ kind })}
    />
  );
}
