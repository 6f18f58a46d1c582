/*
 * Drives the lucky queue of the service: it sends the streamer's actions, shows the queue's state
 * as JSON and reports notices as toasts. The chosen kind applies to the actions and to the state
 * display alike. Skipping and clearing also tell the parent to stop what is on screen.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '#launcher/data/api.ts';
import type { Answer } from '#launcher/data/ipc-error.ts';
import { unwrapIpc } from '#launcher/data/ipc-error.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { usePush } from '#launcher/data/use-push.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import type { LuckyQueueState } from '#shared/lucky/queue-state.ts';
import { OneOf } from './sample-controls.tsx';
import styles from './stage.module.css';

/** The local service has entries for these. */
const GAMES = ['game-skyward-isles', 'game-moss-and-mire'] as const;

/**
 * Shows the fetched state first and any pushed one in its place from then on. The parent keys this
 * by kind, as a state pushed for the wheel would otherwise stay on display under the cards.
 */
function QueueState({ kind }: { kind: LuckyKind }) {
  const { data: first } = useQuery({
    queryKey: ['kit', 'lucky-queue', kind],
    // With `gcTime: 0` the answer is dropped after unmounting, so coming back to a kind does not
    // start from an old state.
    queryFn: async () => unwrapIpc(await api.getLuckyQueueState({ kind })),
    gcTime: 0,
  });
  const [pushed, setPushed] = useState<LuckyQueueState | null>(null);
  // Pushes are not limited to the shown kind, so those for another one are skipped.
  usePush('onLuckyQueueState', (state) => {
    if (state.kind === kind) setPushed(state);
  });
  // Before the first answer `JSON.stringify` gets `undefined` and returns it, which leaves the
  // output empty.
  return <output className={styles.state}>{JSON.stringify(pushed ?? first, null, 1)}</output>;
}

/** The streamer's own widgets, over the real channels. */
export function QueueControls({ onStop }: { onStop: () => void }) {
  const [kind, setKind] = useState<LuckyKind>('wheel');
  const [gameId, setGameId] = useState<string>(GAMES[0]);
  const [fireEvent, setFireEvent] = useState(false);
  usePush('onLuckyNotice', (notice) => notify.info(JSON.stringify(notice)));
  // `finally` runs `onStop` whether the request succeeds or fails and passes the outcome on, so
  // the button still reports a failure.
  const stopping = (request: Promise<Answer<unknown>>) => request.finally(onStop);
  // The names serve as button text and as React keys, so they must differ. `fireEvent` and the
  // game matter to "Play now" alone.
  const actions: Record<string, () => Promise<Answer<unknown>>> = {
    'Play now': () => api.luckyPlayNow({ kind, gameId, fireEvent }),
    Skip: () => stopping(api.luckySkipCurrent({ kind })),
    Clear: () => stopping(api.luckyClearQueue({ kind })),
    Resume: () => api.luckyResume({ kind }),
  };
  // Each click sends its answer through `unwrapIpc`, so an error thrown there and a rejected call
  // both end in `notifyFailure`.
  return (
    <Card title="Queue">
      <div className={styles.controls}>
        <OneOf label="Kind" values={LUCKY_KINDS} value={kind} onChange={setKind} />
        <OneOf label="Game" values={GAMES} value={gameId} onChange={setGameId} />
        <Switch label="Run the winner's command" on={fireEvent} onChange={setFireEvent} />
        <div className={styles.row}>
          {Object.entries(actions).map(([name, act]) => (
            <Button key={name} size="small" onClick={() => void act().then(unwrapIpc).catch(notifyFailure)}>
              {name}
            </Button>
          ))}
        </div>
        <QueueState key={kind} kind={kind} />
      </div>
    </Card>
  );
}
