/*
 * Presents a looked-up share code before it is imported: the game and its mapping counts, notes on
 * what will import silent, disabled or into another game, and the choice between replacing and
 * merging. It keeps no state of its own; the chosen mode comes in as a prop and a change goes out
 * through onMode. For the user's own code an error line takes the place of the choice.
 */
import { useId } from 'react';
import { useGames } from '#launcher/data/games.ts';
import { countryName } from '#launcher/features/identity/country-name.ts';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { commaList } from '#launcher/kit/format.ts';
import { QsInlineAlert } from '#launcher/kit/inline-notes.tsx';
import { getLocale, tCount, useT, useTGift } from '#launcher/kit/text.ts';
import type { ImportMode, MappingSharePreview } from '#shared/rules/mapping-share.ts';
import { textKey } from '#shared/text-key.ts';
import styles from './share-codes.module.css';

/**
 * Pairs a key of the counts with its text; the order here is the order on screen.
 */
const PLATFORM_COUNTS = [
  ['tiktok', textKey('{count} TikTok')],
  ['youtube', textKey('{count} YouTube')],
  ['twitch', textKey('{count} Twitch')],
  ['kick', textKey('{count} Kick')],
] as const;

/** The service counts every platform but Kick, whose mappings are the rest. */
function withKick(counts: MappingSharePreview['counts']): MappingSharePreview['counts'] {
  const { total, tiktok, youtube, twitch } = counts;
  // With a total of 10, of which 6 TikTok, 2 YouTube and 1 Twitch, the rest is 1. A count that is
  // undefined makes the result NaN.
  const rest = total - Number(tiktok) - Number(youtube) - Number(twitch);
  // `|| 0` turns that NaN into 0, so no Kick entry appears. The spread comes last, so a `kick`
  // already in the counts replaces the computed one.
  return { kick: rest || 0, ...counts };
}

interface Props {
  preview: MappingSharePreview;
  isOtherGame: boolean;
  /** How many gift events the page's game has. */
  ownCount: number;
  mode: ImportMode;
  onMode: (mode: ImportMode) => void;
  disabled: boolean;
}

/** What a code holds, and the choice of how to import it. */
export function ImportPreview({ preview, isOtherGame, ownCount, mode, onMode, disabled }: Props) {
  const t = useT();
  const tGift = useTGift();
  // The radios exclude each other by their shared name, and useId keeps that name apart from other
  // groups on the page.
  const group = useId();
  const { gameId, gameName: game, countryWarning, isOwn } = preview;
  const counts = withKick(preview.counts);
  // Undefined for a game that the list lacks; Art then gets no src, just the name.
  const listed = useGames().data.find(({ id }) => id === gameId);
  // Drops platforms with a zero or absent count: 2 TikTok and 1 Kick out of a total of 3 give "2
  // TikTok · 1 Kick".
  const perPlatform = PLATFORM_COUNTS.flatMap(([platform, text]) =>
    counts[platform] ? [t(text, { count: counts[platform] })] : [],
  );
  // The radios are controlled: `checked` follows the mode prop, so a choice shows only once the
  // parent passes the new mode back.
  const option = (value: ImportMode, title: string, description: string) => (
    <label data-mode={value}>
      <input type="radio" name={group} checked={mode === value} onChange={() => onMode(value)} />
      <b>{title}</b>
      <span>{description}</span>
    </label>
  );

  // ownCount belongs to the page's game, so the text under "Replace" gives a number only when the
  // code is for that game; otherwise it names the game.
  return (
    <>
      <div className={styles.found}>
        <Art src={listed && squareArt(listed)} name={game} className={styles.art} />
        <b>{tCount(counts.total, '{count} mapping for {game}', '{count} mappings for {game}', { game })}</b>
        <span>{perPlatform.join(' · ')}</span>
      </div>
      {counts.withAudio > 0 && (
        <QsInlineAlert
          tone="info"
          title={tCount(
            counts.withAudio,
            "{count} of these mappings has a sound attached. Sounds aren't shared — that mapping imports silent.",
            "{count} of these mappings have sounds attached. Sounds aren't shared — those mappings import silent.",
          )}
        />
      )}
      {countryWarning && (
        <QsInlineAlert
          tone="warn"
          title={tCount(
            countryWarning.unavailableMappingCount,
            '{count} mapping uses a gift unavailable in {country}.',
            '{count} mappings use gifts unavailable in {country}.',
            { country: countryName(countryWarning.marketName, getLocale()) },
          )}
        >
          {tCount(
            countryWarning.unavailableMappingCount,
            'It will import disabled. Choose an available gift before enabling it.',
            'They will import disabled. Choose an available gift before enabling them.',
          )}{' '}
          {commaList(countryWarning.gifts.map(({ name }) => tGift(name)))}
        </QsInlineAlert>
      )}
      {isOtherGame && (
        <QsInlineAlert
          tone="info"
          title={t('This code is for {game} — the mappings import there.', { game })}
        />
      )}
      {isOwn ? (
        <ErrorLine>{t('This is your own code — nothing to import.')}</ErrorLine>
      ) : (
        <fieldset className={styles.modes} disabled={disabled}>
          <legend className="visually-hidden">{t('How to import')}</legend>
          {option(
            'replace',
            t('Replace my mappings'),
            isOtherGame
              ? t('Removes your existing mappings for {game}.', { game })
              : tCount(
                  ownCount,
                  'Removes your {count} existing mapping for this game.',
                  'Removes your {count} existing mappings for this game.',
                ),
          )}
          {option(
            'merge',
            t('Add alongside mine'),
            t('Keeps your mappings and adds the imported ones. Watch for doubled-up gifts.'),
          )}
        </fieldset>
      )}
    </>
  );
}
