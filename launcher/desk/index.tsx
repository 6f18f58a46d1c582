import type { Account } from '#shared/account.ts';
import { useLogout } from '../data/account.ts';
import { Button } from '../kit/button.tsx';
import { QlIcon } from '../kit/icons/launcher-icons.tsx';
import { FailedState } from '../kit/panel-states.tsx';
import { useMarkRoot } from '../kit/root-class.ts';
import { useT } from '../kit/text.ts';
import { notify } from '../kit/toast/notify.ts';
import { capsuleKind } from '../system/chrome/bar/capsule-kind.ts';
import { LiveCapsule } from '../system/chrome/bar/live-capsule.tsx';
import { ActivityFeed } from './activity-feed.tsx';
import styles from './desk.module.css';
import { GameCard } from './game-card.tsx';
import { Scoreboard } from './scoreboard.tsx';
import type { DeskModel } from './use-desk.ts';
import { useDesk } from './use-desk.ts';

/** The streamer's page: the game that gifts go to, going live, and what the audience does. */
export function Desk({ account }: { account: Account }) {
  const t = useT();
  const desk = useDesk(account);
  const logout = useLogout();
  useMarkRoot('quiet-launcher');
  return (
    <div className={styles.desk}>
      <header className={styles.bar}>
        <span className={styles.mark} aria-hidden>
          K
        </span>
        <h1>Kelvori</h1>
        <DeskCapsule desk={desk} />
        {desk.identity && <span className={styles.handle}>@{desk.identity.handle}</span>}
        <Button look="quiet" size="small" icon={<QlIcon name="logout" />} onClick={() => logout.mutate()}>
          {t('Log out')}
        </Button>
      </header>
      {desk.games.isError && !desk.games.data ? (
        <main className={styles.failed}>
          <FailedState
            title={t('Your games didn’t load.')}
            error={desk.games.error}
            retrying={desk.games.isFetching}
            onRetry={() => void desk.games.refetch()}
          />
        </main>
      ) : (
        <main className={styles.main}>
          <GameCard desk={desk} />
          <Scoreboard stats={desk.stats} />
          <ActivityFeed isLive={desk.live.isLive} />
        </main>
      )}
    </div>
  );
}

function DeskCapsule({ desk: { identity, live, stats } }: { desk: DeskModel }) {
  const t = useT();
  const handle = identity?.handle ?? null;
  return (
    <LiveCapsule
      model={{
        kind: capsuleKind(live, handle, live.error),
        platform: identity?.platform ?? 'tiktok',
        handle,
        error: live.error,
        isEnding: live.isEnding,
        startedAt: stats.startedAt,
        giftValue: live.isLive ? stats.giftValue : null,
        giftUnit: stats.giftValueUnit,
      }}
      actions={{
        onGoLive: live.goLive,
        onEndLive: live.endLive,
        onEditHandle: () => notify.info(t('Your username can’t be changed here yet.')),
      }}
    />
  );
}
