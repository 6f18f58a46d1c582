import { useId } from 'react';
import { useGames } from '#launcher/data/games.ts';
import { countryName } from '#launcher/features/identity/country-name.ts';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { QsInlineAlert } from '#launcher/kit/inline-notes.tsx';
import { getLocale, useT, useTGift } from '#launcher/kit/text.ts';
import type { ImportMode, MappingSharePreview } from '#shared/rules/mapping-share.ts';
import { textKey } from '#shared/text-key.ts';
import { ErrorLine } from './error-line.tsx';
import styles from './share-codes.module.css';

const PLATFORM_COUNTS = [
  ['tiktok', textKey('{count} TikTok')],
  ['youtube', textKey('{count} YouTube')],
  ['twitch', textKey('{count} Twitch')],
] as const;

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
  const group = useId();
  const { gameId, gameName: game, counts, countryWarning, isOwn } = preview;
  const listed = useGames().data.find(({ id }) => id === gameId);
  const perPlatform = PLATFORM_COUNTS.flatMap(([platform, text]) =>
    counts[platform] ? [t(text, { count: counts[platform] })] : [],
  );
  const option = (value: ImportMode, title: string, description: string) => (
    <label data-mode={value}>
      <input type="radio" name={group} checked={mode === value} onChange={() => onMode(value)} />
      <b>{title}</b>
      <span>{description}</span>
    </label>
  );

  return (
    <>
      <div className={styles.found}>
        <Art src={listed && squareArt(listed)} name={game} className={styles.art} />
        <b>{t('{count} mappings for {game}', { count: counts.total, game })}</b>
        <span>{perPlatform.join(' · ')}</span>
      </div>
      {counts.withAudio > 0 && (
        <QsInlineAlert
          tone="info"
          title={t(
            "{count} of these mappings have sounds attached. Sounds aren't shared — those mappings import silent.",
            { count: counts.withAudio },
          )}
        />
      )}
      {countryWarning && (
        <QsInlineAlert
          tone="warn"
          title={t('{count} mappings use gifts unavailable in {country}.', {
            count: countryWarning.unavailableMappingCount,
            country: countryName(countryWarning.marketName, getLocale()),
          })}
        >
          {t('They will import disabled. Choose an available gift before enabling them.')}{' '}
          {countryWarning.gifts.map(({ name }) => tGift(name)).join(', ')}
        </QsInlineAlert>
      )}
      {isOtherGame && (
        <QsInlineAlert
          tone="info"
          title={t('This code is for {game} — the mappings import there.', { game })}
        />
      )}
      {isOwn ? (
        <ErrorLine text={t('This is your own code — nothing to import.')} />
      ) : (
        <fieldset className={styles.modes} disabled={disabled}>
          <legend className="visually-hidden">{t('How to import')}</legend>
          {option(
            'replace',
            t('Replace my mappings'),
            isOtherGame
              ? t('Removes your existing mappings for {game}.', { game })
              : t('Removes your {count} existing mappings for this game.', { count: ownCount }),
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
