/*
 * Builds the row of tiles under a page error. The live tile appears only while a LIVE is on; the
 * one about saved settings and the Discord link are there in either case. Whether the page waits
 * for a connection changes the words and not the layout.
 */
import type { LiveSnapshot } from '#launcher/data/live-snapshot.ts';
import { isLiveOn } from '#launcher/data/live-snapshot.ts';
import { showcaseName } from '#launcher/data/showcase.ts';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { DISCORD_URL } from '#launcher/kit/product-links.mjs';
import { useT } from '#launcher/kit/text.ts';
import { LivePill } from '../frame/live-chip.tsx';
import styles from './page-error.module.css';

interface Props {
  live: LiveSnapshot;
  /**
   * True when the page lacks the service, false when it has a fault of its own.
   */
  isWaiting: boolean;
}

/** What goes on all the same, and where there is help. */
export function PageErrorTiles({ live, isWaiting }: Props) {
  const t = useT();
  return (
    <div className={styles.tiles}>
      {isLiveOn(live) && <LiveTile live={live} isWaiting={isWaiting} />}
      <div className={styles.tile}>
        <QsIcon name="cloudOk" />
        <p>
          <b>{t('Nothing you set up is lost')}</b>
          {t('Sounds, gift events and settings are saved to your account.')}
        </p>
      </div>
      <a className={styles.tile} href={DISCORD_URL} target="_blank" rel="noreferrer">
        <QsIcon name="discord" />
        <p>
          <b>{isWaiting ? t('Is it just you?') : t('Keeps happening?')}</b>
          {isWaiting
            ? t('We post outages on Discord first. Check it on your phone.')
            : t('Ask us on Discord — a real person answers.')}
        </p>
        <QsIcon name="ext" />
      </a>
    </div>
  );
}

/**
 * Rendered only after the caller has found the LIVE to be on; it doesn't test that again.
 */
function LiveTile({ live, isWaiting }: Props) {
  const t = useT();
  const game = showcaseName(live.gameId);
  // Two whole sentences instead of one with a gap, so the text also reads well without a game
  // name. It is used only for a page with its own fault, as a lost connection promises something
  // else.
  const brokenText = game
    ? t('Gifts keep firing in {game} while this page is down.', { game })
    : t('Gifts keep firing while this page is down.');
  return (
    <div className={styles.tile}>
      <LivePill />
      <p>
        <b>{isWaiting ? t('Your LIVE stays on') : t('You’re still LIVE')}</b>
        {isWaiting ? t('Gifts pick up again by themselves once you’re back.') : brokenText}
      </p>
    </div>
  );
}
