/*
 * Renders the activity side of the game page: live totals, top gifters and the feed, or a
 * placeholder when there is nothing to feed it. LiveActivityColumn decides from the live state and
 * the routed game id, and mounts Stream only for the first case, inside ActivityProvider, which
 * hands the feed this game's mappings and gifts. Stream reads the stats itself, so the column
 * passes it no props.
 */
import { useLiveStats } from '#launcher/data/live.ts';
import { ActivityFeed, useFeedTimeFormat } from '#launcher/features/activity/feed.tsx';
import { LiveActivityPanel } from '#launcher/features/activity/live-activity-panel.tsx';
import { isOnAir, LiveBadge } from '#launcher/features/live/live-badge.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { bulb, play } from '#launcher/kit/icons/shapes.ts';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { emptyLiveSessionStats, hasStreamNumbers } from '#shared/live/session.ts';
import type { PanelView } from '../events/panel-switch.tsx';
import { PanelSwitch } from '../events/panel-switch.tsx';
import type { GamePageController } from '../use-game-page-controller.ts';
import styles from './activity-column.module.css';
import { ActivityProvider } from './activity-provider.tsx';
import { SessionNumbers, TopGifters } from './stream-numbers.tsx';

/**
 * Fixed numbers 0 to 11, which serve as stable keys because the rows never move.
 */
const SKELETON_ROWS = Array.from({ length: 12 }, (_, row) => row);

const Skeleton = () => (
  <div className={styles.skeleton} aria-hidden>
    {SKELETON_ROWS.map((row) => (
      <i key={row} />
    ))}
  </div>
);

/**
 * The flag changes only the bold question; the advice to press Test is the same on and off air.
 */
function TestTip({ onAir }: { onAir: boolean }) {
  const t = useT();
  const test = (
    <kbd>
      <Glyph drawing={play} size={10} filled /> {t('Test')}
    </kbd>
  );
  return (
    <p className={styles.tip}>
      <Glyph drawing={bulb} size={18} />
      <span>
        <b>{onAir ? t('No gifts yet?') : t('Not live yet?')}</b>{' '}
        {rich(t('Press {test} on any gift event to fire it in your game now.'), { test })}
      </span>
    </p>
  );
}

/**
 * Needs ActivityProvider above it. The footer depends on the numbers: as long as hasStreamNumbers
 * finds none, the test tip takes the place of the note about the last 20.
 */
function Stream() {
  const t = useT();
  // Empty stats stand in until the query has data, so the totals are drawn from the first render.
  const stats = useLiveStats().data ?? emptyLiveSessionStats();
  const timeFormat = useFeedTimeFormat();
  return (
    <>
      <SessionNumbers stats={stats} />
      <TopGifters stats={stats} />
      <div className={styles.subhead}>
        <h3>{t('Activity')}</h3>
        <small>{t('Last 20 · newest first')}</small>
      </div>
      <LiveActivityPanel visible timeFormat={timeFormat} view={ActivityFeed} />
      {hasStreamNumbers(stats) ? (
        <small className={styles.foot}>{t('Keeps the last 20 · clears when you end LIVE')}</small>
      ) : (
        <TestTip onAir />
      )}
    </>
  );
}

interface Props {
  ctl: GamePageController;
  onView: (view: PanelView) => void;
}

/**
 * There are three outcomes: on air with a routed game shows the feed; on air without one shows a
 * sentence and the skeleton; off air adds the test tip to those.
 */
export function LiveActivityColumn({ ctl, onView }: Props) {
  const t = useT();
  const { liveState: state, liveStatus } = ctl.live;
  const onAir = isOnAir(state);
  // Being on air isn't enough: with no status yet, or a null gameId, gifts have no game to go to
  // and the placeholder stays.
  const showsFeed = onAir && Boolean(liveStatus?.gameId);
  return (
    <section className={styles.column} aria-label={t('Live activity')}>
      <header>
        <PanelSwitch
          active="activity"
          onPick={onView}
          giftCount={ctl.data.visibleMappings.length}
          live={state === 'connected'}
        />
        <h2 className="ellipsis">{t('Live activity')}</h2>
        {showsFeed && <LiveBadge state={state} />}
      </header>
      {showsFeed ? (
        <ActivityProvider ctl={ctl}>
          <Stream />
        </ActivityProvider>
      ) : (
        <>
          <p>
            {onAir
              ? t('Gifts land here once they go to a game, newest first.')
              : t("Gifts, likes and follows land here once you're LIVE, newest first.")}
          </p>
          <Skeleton />
          {!onAir && <TestTip onAir={false} />}
        </>
      )}
    </section>
  );
}
