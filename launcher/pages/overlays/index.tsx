/*
 * Loads the overlay list and decides what the page shows. With a list, it passes the list and the
 * live game's data on to OverlaysPageView; before that, a card inside the page frame holds either
 * loading rows or an error with a retry.
 */
import { useQuery } from '@tanstack/react-query';
import { keptFresh } from '#launcher/data/query.ts';
import { needsRestart, streamOverlayList } from '#launcher/data/stream-overlays.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { QsPanelError, QsPanelLoading } from '#launcher/kit/panel-states.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './overlays.module.css';
import { PageFrame } from './page-frame.tsx';
import { OverlaysPageView } from './page-view.tsx';

/** What the broadcasting program shows over the stream. */
export function QuietOverlaysPage() {
  const t = useT();
  // The query keeps its last data when a later fetch fails, so list and error can both be set at
  // once.
  const { data: list, error, isFetching, refetch } = useQuery({ ...streamOverlayList, ...keptFresh });
  const { liveGame, libraryGames, platform } = useLiveGame();
  // A read that fails in the background leaves the editor open.
  if (list) return <OverlaysPageView {...{ list, liveGame, libraryGames, platform }} />;

  // Also worked out while loading, so needsRestart has to accept a null error; the texts are read
  // once there is an error.
  const failure = needsRestart(error)
    ? {
        title: t('Restart Kelvori to finish updating'),
        body: t('The new overlays need the app to restart once.'),
      }
    : { title: t("Couldn't load your overlays"), body: t('Check your connection, then try again.') };
  return (
    <PageFrame>
      <Card className={cx(styles.state, error && styles.failed)}>
        {error ? (
          <QsPanelError {...failure} error={error} retrying={isFetching} onRetry={() => void refetch()} />
        ) : (
          <QsPanelLoading rows={5} label={t('Loading your overlays…')} />
        )}
      </Card>
    </PageFrame>
  );
}
