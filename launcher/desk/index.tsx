import type { Account } from '#shared/account.ts';
import { useLogout } from '../data/account.ts';
import { Button } from '../kit/button.tsx';
import { QlIcon } from '../kit/icons/launcher-icons.tsx';
import { FailedState } from '../kit/panel-states.tsx';
import { useMarkRoot } from '../kit/root-class.ts';
import { useT } from '../kit/text.ts';
import { ActivityFeed } from './activity-feed.tsx';
import styles from './desk.module.css';
import { GameCard } from './game-card.tsx';
import { LiveControl } from './live-control.tsx';
import { Scoreboard } from './scoreboard.tsx';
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
        <LiveControl desk={desk} />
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
          <ActivityFeed isLive={desk.state === 'connected'} />
        </main>
      )}
    </div>
  );
}
