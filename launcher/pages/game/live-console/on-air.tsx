/*
 * Draws the console while the stream is live, reconnecting or ending: a status badge, a running
 * clock, a line on where gifts go, three counters, the End LIVE button and the latest activity.
 * The kind comes from the parent and selects the wording, while the badge follows the live state
 * and the numbers come from the stats query. It relies on the parent's ActivityProvider for the
 * activity panel.
 */
import { useLiveStats } from '#launcher/data/live.ts';
import { LatestActivity, useFeedTimeFormat } from '#launcher/features/activity/feed.tsx';
import { LiveActivityPanel } from '#launcher/features/activity/live-activity-panel.tsx';
import { LiveBadge } from '#launcher/features/live/live-badge.tsx';
import { useGoLive } from '#launcher/features/live/live-game-provider.tsx';
import { statusWords } from '#launcher/features/live/status-words.ts';
import { Button } from '#launcher/kit/button.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useElapsed } from '#launcher/kit/running-clock.ts';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { OnAirKind } from './console-kind.ts';
import type { BoldWords } from './console-parts.tsx';
import { Emblem } from './console-parts.tsx';
import styles from './live-console.module.css';
import { Stat } from './stream-numbers.tsx';

/**
 * A component of its own, so the clock hook runs only once a start time exists and its ticks
 * re-render just this element. It sits outside the aria-live span, so the ticking isn't announced.
 */
const Elapsed = ({ since }: { since: number }) => <time>{useElapsed(since)}</time>;

interface Props {
  kind: OnAirKind;
  words: BoldWords;
  /** How the reconnect is going. */
  message?: string | null;
}

/**
 * Ending wins over reconnecting in consoleKind, so a stream ended during a reconnect shows the
 * routing line and 'Ending your LIVE…', not the retry message. The button is disabled for that
 * whole time.
 */
export function OnAir({ kind, words, message }: Props) {
  const t = useT();
  const live = useGoLive();
  // May be undefined before the first answer; the counters then show 0 and the clock is left out.
  const { data: stats } = useLiveStats();
  const timeFormat = useFeedTimeFormat();
  const isAway = kind === 'reconnecting';
  // The handle can be null even on air, so there is a second sentence without that placeholder.
  const routing = words.handle
    ? t('Gifts to {handle} fire your {events} in {game}')
    : t('Gifts fire your {events} in {game}');
  return (
    <section className={cx(styles.console, styles.onAir)} data-console={kind} aria-label={t('LIVE')}>
      <Emblem tone={isAway ? 'warn' : 'live'} />
      <div className={styles.text}>
        <div className={styles.status}>
          <span aria-live="polite">
            <LiveBadge state={live.state} />
          </span>
          {stats?.startedAt ? <Elapsed since={stats.startedAt} /> : null}
          {kind === 'ending' && <span>{t('Ending your LIVE…')}</span>}
        </div>
        {isAway ? (
          <p>
            {message ? statusWords(message, t) : t('Connection dropped. Retrying; your gift events stay on.')}
          </p>
        ) : (
          <p className={styles.routing}>{rich(routing, words)}</p>
        )}
      </div>
      <dl className={styles.numbers}>
        <Stat label={t('Gifts')} value={stats?.gifts} />
        <Stat label={t('Likes')} value={stats?.likes} />
        <Stat label={t('Events fired')} value={stats?.eventsFired} />
      </dl>
      <Button disabled={kind === 'ending'} onClick={singlePress(live.endLive)}>
        {kind === 'ending' ? t('Stopping...') : t('End LIVE')}
      </Button>
      <div className={styles.latest}>
        <LiveActivityPanel visible={kind === 'live'} timeFormat={timeFormat} view={LatestActivity} />
      </div>
    </section>
  );
}
