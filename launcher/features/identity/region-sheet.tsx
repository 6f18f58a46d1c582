/*
 * Asks for the streamer's country as a step of the welcome queue, either for the first time or
 * again when regions were added. The regions are split into new and known ones, put in that order,
 * filtered by the search and cut to what the fold shows. The radio rows write to one pick, which
 * the main button turns into a code, or null for the standard list. Saving and its error belong to
 * the owner and come in as props.
 */
import { useRef, useState } from 'react';
import { RegionFlag } from '#launcher/kit/art/region-flag.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { FoldButton } from '#launcher/kit/fold/fold-button.tsx';
import { FOLD_ITEM, useFold } from '#launcher/kit/fold/use-fold.ts';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { LOCALES, useLocale, useT } from '#launcher/kit/text.ts';
import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';
import type { WelcomeStepView } from '../welcome/welcome-queue.ts';
import { WelcomeSheet } from '../welcome/welcome-sheet.tsx';
import { FlagFan, WhyCountry } from './region-art.tsx';
import styles from './region-sheet.module.css';
import { matchingRegions, shownCode } from './tiktok-regions.ts';

/**
 * Marks the row for a missing country in the pick state. It matches no region, so it ends up as
 * null in onUse.
 */
const UNLISTED = 'unlisted';
/**
 * The search field appears only above this count: six regions show none, seven do.
 */
const FEW = 6;

interface Props {
  queue: WelcomeStepView;
  regions: readonly TikTokRegion[];
  /**
   * Decides the wording, the first pick and whether the reason for asking is shown.
   */
  askedBefore: boolean;
  /** What was on offer the last time. */
  seen: readonly string[] | null;
  isSaving: boolean;
  error: string | null;
  /** Null: the standard list. */
  onUse: (code: string | null) => void;
  onLater: () => void;
}

/** The countries that have a gift list of their own, the new ones first. */
export function QuietRegion(props: Props) {
  const { queue, regions, askedBefore, seen, isSaving, error, onUse, onLater } = props;
  const t = useT();
  const locale = useLocale();
  // With seen null nothing is marked as new. With seen ['uk'] and the regions uk and de, only de
  // is new.
  const isFresh = ({ code }: TikTokRegion) => seen !== null && !seen.includes(code);
  const fresh = regions.filter(isFresh);
  // Worked out once, on the first render. A first-time user starts with no pick, which keeps the
  // main button disabled until a choice is made. Someone asked before starts on the region tied to
  // the interface language, but only if that region is new; otherwise the standard list is picked.
  const [pick, setPick] = useState<string | null>(() => {
    if (!askedBefore) return null;
    const nearest = LOCALES.find(({ code }) => code === locale)?.giftRegion;
    return fresh.find(({ code }) => code === nearest)?.code ?? UNLISTED;
  });
  const [query, setQuery] = useState('');
  // New regions move to the front and both groups keep their own order: uk, de with de new becomes
  // de, uk. The flags in the sheet's head use this order too.
  const ordered = [...fresh, ...regions.filter((region) => !isFresh(region))];
  const matches = matchingRegions(ordered, query);
  const list = useRef<HTMLDivElement>(null);
  // Follows the number of matches, so a search changes what the fold has to hide. The rows are cut
  // to the count it returns.
  const fold = useFold(list, matches.length, 52);

  // Looked up in all regions, not in the matches, so a pick survives a search that hides its row.
  // A pick of 'de' sends 'de', the unlisted row sends null, and no pick disables the button.
  const picked = regions.find(({ code }) => code === pick);
  // Set only when exactly one region is new, so that the title can name it.
  const single = fresh.length === 1 ? fresh[0]?.label : undefined;
  // Three cases: the first question, one new country by name, and the general text for any other
  // number of new ones.
  const [title, lede] = !askedBefore
    ? [
        t('Where do you go LIVE from?'),
        t(
          "Your gift list follows this country's TikTok catalog, so the gifts you pick are the ones your viewers can send.",
        ),
      ]
    : single
      ? [
          t("{country}'s gift list is here", { country: single }),
          t(
            '{country} now has its own TikTok gift list. If you go LIVE from there, switch to it so your gifts match what viewers can send.',
            { country: single },
          ),
        ]
      : [
          t('New TikTok gift lists are here'),
          t(
            'More countries now have their own TikTok gift list. If you go LIVE from one of them, switch to it so your gifts match what viewers can send.',
          ),
        ];
  // Props shared by the region rows and the unlisted row. The common name makes them one radio
  // group for the browser, and checked follows the pick state.
  const radio = (value: string) => ({
    type: 'radio',
    name: 'gift-region',
    checked: pick === value,
    disabled: isSaving,
    onChange: () => setPick(value),
  });

  return (
    <WelcomeSheet
      queue={queue}
      lead={<FlagFan regions={ordered} />}
      title={title}
      lede={lede}
      onEscape={isSaving ? undefined : onLater}
      buttons={
        <>
          <Button disabled={isSaving} onClick={onLater}>
            {t('Ask me later')}
          </Button>
          <Button
            look="primary"
            busy={isSaving}
            disabled={!pick}
            onClick={() => isSaving || onUse(picked?.code ?? null)}
          >
            {isSaving
              ? t('Saving...')
              : picked
                ? t('Use {country}', { country: picked.label })
                : pick
                  ? t('Use the standard list')
                  : t('Use this country')}
          </Button>
        </>
      }
    >
      <div className={styles.region}>
        {!askedBefore && <WhyCountry />}
        {regions.length > FEW && (
          <SearchInput value={query} onChange={setQuery} label={t('Search countries...')} />
        )}
        <fieldset aria-label={t('Country')}>
          <div ref={list} className={`${styles.list} ${fold.className}`} onScroll={fold.onScroll}>
            {matches.slice(0, fold.shown).map((region) => (
              <label key={region.code} className={styles.row} {...FOLD_ITEM}>
                <input {...radio(region.code)} />
                <RegionFlag code={region.code} />
                <span>{region.label}</span>
                {isFresh(region) && <em>{t('New')}</em>}
                <code>{shownCode(region.code)}</code>
                <PopIcon name="check" />
              </label>
            ))}
            {!matches.length && <p className={styles.none}>{t('No countries found')}</p>}
          </div>
          {fold.folds && (
            <FoldButton
              open={fold.open}
              hiddenCount={fold.hiddenCount}
              onToggle={fold.toggle}
              moreLabel={t('+{count} more countries', { count: fold.hiddenCount })}
            />
          )}
          <label className={styles.row}>
            <input {...radio(UNLISTED)} />
            <PopIcon name="globe" />
            <span>
              {askedBefore ? t("My country still isn't listed") : t("My country isn't listed")}
              <small>{t('Use the standard gift list')}</small>
            </span>
            <PopIcon name="check" />
          </label>
        </fieldset>
        <p className={styles.note}>
          <b>
            {askedBefore
              ? t('Your events were set up on the standard list.')
              : t('{count} countries so far.', { count: regions.length })}
          </b>{' '}
          {askedBefore
            ? t(
                'After you switch, give them a quick test: a few gifts may have a different name or coin value here.',
              )
            : t("If yours isn't here yet, we'll ask again when its gift list arrives.")}
        </p>
        <ErrorLine>{error}</ErrorLine>
      </div>
    </WelcomeSheet>
  );
}
