/*
 * Draws a notice in place of a game's normal page, with its picture, the reason and two ways on:
 * back to the library or to Discord. It keeps no state and doesn't decide when it appears; the
 * caller does, by rendering it. All pictures are optional, and have an empty `alt` because the
 * name stands beside them as text.
 */
import { Button } from '#launcher/kit/button.tsx';
import { FrameChip } from '#launcher/kit/frame-chip.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { DISCORD_URL } from '#launcher/kit/product-links.mjs';
import { useT } from '#launcher/kit/text.ts';
import styles from './game-maintenance.module.css';

interface Props {
  /**
   * Also the tooltip, for a name that is cut short.
   */
  gameName: string;
  /**
   * Without it the thumbnail has just the wrench.
   */
  posterUrl?: string | null;
  /**
   * Fills the background behind the card.
   */
  artUrl?: string | null;
  /** Another game, which the stream plays meanwhile. */
  liveGameName?: string | null;
  /**
   * Called by the only button; the Discord link opens in a new tab instead.
   */
  onBackToLibrary: () => void;
}

/** Covers the page of a game whose mod is being updated. */
export function QsGameMaintenance({ gameName, posterUrl, artUrl, liveGameName, onBackToLibrary }: Props) {
  const t = useT();
  // Falls back to the poster, which then appears twice: as the background and in the thumbnail.
  // With neither, the card stands alone. An empty address counts as missing here.
  const art = artUrl || posterUrl;
  return (
    <div className={styles.cover}>
      {art && <img className={styles.art} src={art} alt="" draggable={false} />}
      <section className={styles.card}>
        <div className={styles.top}>
          <span className={styles.thumbnail}>
            {posterUrl && <img src={posterUrl} alt="" draggable={false} />}
            <i>
              <QsIcon name="wrench" />
            </i>
          </span>
          <div>
            <b className="ellipsis" title={gameName}>
              {gameName}
            </b>
            <FrameChip tone="warn">{t('Down for Maintenance')}</FrameChip>
          </div>
        </div>
        <h1>{t('This game is getting an update')}</h1>
        <p className={styles.lede}>
          {t(
            'We’re updating this game’s mod, so it can’t take gifts for now. Your gift events for it are saved, and it’s back soon.',
          )}
        </p>
        {liveGameName && (
          <p className={styles.live}>
            <QsIcon name="gift" />
            <b>{t('Your LIVE')}</b>
            <span>
              {t('Gifts still go to')} <b>{liveGameName}</b>
            </span>
          </p>
        )}
        <Button icon={<QsIcon name="lib" />} onClick={onBackToLibrary}>
          {t('Back to Library')}
        </Button>
        <a className={styles.link} href={DISCORD_URL} target="_blank" rel="noreferrer">
          <QsIcon name="discord" />
          {t('Updates on Discord')}
        </a>
      </section>
    </div>
  );
}
