/*
 * Shows the current stream's numbers, or an invitation to go live when there are none. The board
 * reads the live stats and the connection state and picks between the headline figure and the
 * offline message. The counters and the top list stay in place in both cases. The offline part
 * also reports a failed connection and offers to retry.
 */
import type { CSSProperties } from 'react';
import { useLiveStats, valueLabel } from '#launcher/data/live.ts';
import { isOnAir } from '#launcher/features/live/live-badge.tsx';
import { useGoLive } from '#launcher/features/live/live-game-provider.tsx';
import { statusWords } from '#launcher/features/live/status-words.ts';
import { Button } from '#launcher/kit/button.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LiveSessionStats } from '#shared/live/session.ts';
import { emptyLiveSessionStats, hasStreamNumbers } from '#shared/live/session.ts';
import { useMcGoLiveNudge } from '../live-game/go-live-nudge.tsx';
import styles from './scoreboard.module.css';
import { TopBoard } from './top-board.tsx';

/**
 * One shared object, so the fallback keeps its identity from render to render.
 */
const NO_STATS = emptyLiveSessionStats();

const Gem = () => (
  <svg className={styles.gem} viewBox="0 0 48 42" aria-hidden="true">
    <path d="M11 1h26l10 13-23 27L1 14z" opacity=".55" />
    <path d="M11 1l4 13H1zm26 0-4 13h14zM24 1l9 13H15z" />
    <path d="M15 14h18l-9 27z" opacity=".7" />
  </svg>
);

function Hero({ stats: { giftValue, giftValueUnit, gifts } }: { stats: LiveSessionStats }) {
  const t = useT();
  const whole = useNumberFormat();
  const value = useNumberFormat(1_000_000)(giftValue);
  // `--figures` tells the stylesheet how many characters the formatted value has, separators
  // included: "1,234" gives 5. The gem appears only when the value is counted in diamonds.
  return (
    <div className={styles.headline}>
      <h2>
        {valueLabel(giftValueUnit, t)} <span>{t('this stream')}</span>
      </h2>
      <p className={styles.hero} style={{ '--figures': value.length } as CSSProperties}>
        {giftValueUnit === 'diamonds' && <Gem />}
        <strong>{value}</strong>
        <small className="ellipsis">
          {tCount(gifts, 'from {count} gift', 'from {count} gifts', { count: whole(gifts) })}
        </small>
      </p>
    </div>
  );
}

function Offline({ game }: { game: CatalogGame }) {
  const t = useT();
  const { error, isConnecting, goLive } = useGoLive();
  const nudge = useMcGoLiveNudge(game, isConnecting);
  const reason = error && statusWords(error, t);
  // One line serves three messages: a connection error goes before the nudge, and the nudge before
  // the general invitation. The nudge's controls are shown even when an error has taken its text.
  const line = reason ?? nudge?.text ?? t('Go LIVE and your diamonds, likes and top gifters show up here.');
  // Shown only when no attempt is running; during one, the button says "Connecting…" and is
  // disabled.
  const label = error ? t('Retry connection') : t('Go LIVE');
  return (
    <div className={styles.offline}>
      <div className={styles.headline}>
        <h2>{t('This stream')}</h2>
        <strong className="ellipsis">{t("You're not live yet")}</strong>
        <p className={styles.line} title={line} data-error={Boolean(error)} data-nudge={Boolean(nudge)}>
          {line}
        </p>
      </div>
      <div className={styles.buttons}>
        {nudge?.controls}
        <Button look="live" busy={isConnecting} disabled={isConnecting} onClick={goLive}>
          {isConnecting ? t('Connecting…') : label}
        </Button>
      </div>
    </div>
  );
}

/** The only reader of the stream's numbers on this page, so that a gift renders nothing else. */
export function Scoreboard({ game }: { game: CatalogGame }) {
  const t = useT();
  const compact = useNumberFormat(10_000);
  // Stats that haven't arrived count as an empty session, so the code below needs no missing case.
  const stats = useLiveStats().data ?? NO_STATS;
  // Numbers from a stream stay up after it goes off air, as long as the stats still hold some. The
  // hook is on the left of `||` because on the right it would be skipped on some renders.
  const showsNumbers = isOnAir(useGoLive().state) || hasStreamNumbers(stats);
  // `as const` keeps the icon names as literals instead of plain strings. Each name is also its
  // row's React key, so no icon may be used twice.
  const counters = [
    ['heart', t('Likes'), stats.likes],
    ['userplus', t('New followers'), stats.followers],
    ['share', t('Shares'), stats.shares],
    ['bolt', t('Events fired'), stats.eventsFired],
  ] as const;
  // Without numbers to show, the counters read "–" rather than 0, which would look like a result.
  return (
    <section className={styles.board} aria-label={t('This stream')}>
      <div className={styles.stream}>
        {showsNumbers ? <Hero stats={stats} /> : <Offline game={game} />}
        <dl className={styles.counters}>
          {counters.map(([icon, label, value]) => (
            <div key={icon}>
              <dt>
                <QlIcon name={icon} size={14} />
                {label}
              </dt>
              <dd>{showsNumbers ? compact(value) : '–'}</dd>
            </div>
          ))}
        </dl>
      </div>
      <TopBoard stats={stats} />
    </section>
  );
}
