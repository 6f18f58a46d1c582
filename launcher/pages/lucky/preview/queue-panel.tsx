/*
 * Shows the queue of one kind and offers to skip, clear or resume it. The panel reads a single
 * queue state and spreads it into the pill and the pause callout, so all parts describe the same
 * moment. The buttons send the kind to a mutation and change nothing locally; the display follows
 * when the queue state does.
 */
import {
  useLuckyClearQueue,
  useLuckyQueueState,
  useLuckyResume,
  useLuckySkipCurrent,
} from '#launcher/data/lucky-queue.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import { useMsLeft } from '#launcher/kit/running-clock.ts';
import { repeatedPress } from '#launcher/kit/single-press.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyPlaySource } from '#shared/lucky/play-message.ts';
import type { LuckyQueueState } from '#shared/lucky/queue-state.ts';
import { formatClock } from '#shared/text.ts';
import { pauseText } from '../header/readiness.ts';
import styles from './queue.module.css';

/**
 * Typed as a full record, so a new play source fails to compile until it has an icon here.
 */
const SOURCE_ICONS: Record<LuckyPlaySource, string> = {
  gift: '🎁',
  follow: '👥',
  share: '🔗',
  like: '❤️',
  subscribe: '⭐',
  chat: '💬',
  streamer: '🎬',
  test: '🧪',
};

/**
 * The order matters: playing and paused win over `waitingOn`, and Idle is shown only when there is
 * nothing to wait for either. The last pill has two texts, one for `cards` and one for the other
 * kind.
 */
function StatePill({ state, waitingOn }: LuckyQueueState) {
  const t = useT();
  if (state === 'playing') return <Pill tone="ok">{t('Playing')}</Pill>;
  if (state === 'paused') return <Pill tone="warn">{t('Paused')}</Pill>;
  if (!waitingOn) return <Pill tone="off">{t('Idle')}</Pill>;
  return (
    <Pill tone="warn">
      {waitingOn === 'cards' ? t('Waiting for Zeriv Odedo') : t('Waiting for Verer Edive')}
    </Pill>
  );
}

function PauseCallout({ kind, pausedReason, pausedUntil }: LuckyQueueState) {
  const t = useT();
  const resume = useLuckyResume();
  // A countdown is wanted for `no_profile` alone; for other reasons the hook gets no end time, and
  // the callout uses the text for the reason.
  const left = useMsLeft(pausedReason === 'no_profile' ? pausedUntil : undefined);
  // Comes after the hooks, because React needs the same hook calls on each render, paused or not.
  if (!pausedReason) return null;
  return (
    <div className={styles.paused}>
      {left === null
        ? pauseText(pausedReason, t)
        : t('Paused: harsh events are resting, back in {time}', { time: formatClock(left) })}
      <Button size="small" disabled={resume.isPending} onClick={() => resume.mutate(kind)}>
        {t('Resume')}
      </Button>
    </div>
  );
}

export function LuckyQueuePanel({ kind }: { kind: LuckyKind }) {
  const t = useT();
  const tCatalog = useTCatalog();
  const queue = useLuckyQueueState(kind);
  const skip = useLuckySkipCurrent();
  const clear = useLuckyClearQueue();
  // `queued` can be shorter than `queuedTotal`. With 12 waiting and 8 listed, the panel shows 8
  // names and "+4 more".
  const { inFlight, queued, queuedTotal, dropped, instantBacklog } = queue;
  // Catalogue names are translated, while a label of the streamer's own is shown as written. An
  // empty or missing label leaves out the arrow and the name.
  const winner = inFlight?.isCatalogueName ? tCatalog(inFlight.label ?? '') : inFlight?.label;
  // Instant fires count as well, so the queue can still be cleared when no one is waiting but a
  // backlog remains.
  const isEmpty = !inFlight && queuedTotal === 0 && instantBacklog === 0;
  // Nicknames can be written in either direction, so `dir="auto"` and `bdi` keep a right-to-left
  // name from reordering the icon and text around it. Skip goes through `repeatedPress`, as a
  // streamer may want to skip several plays in a row, and it is disabled while one skip is
  // pending. The last line appears when something was dropped or fires without animation.
  return (
    <section className={styles.queue} aria-label={t('Queue')}>
      <div className={styles.head}>
        <h2>{t('Queue')}</h2>
        <StatePill {...queue} />
        <p className={styles.playing} title={winner}>
          <span className="visually-hidden">{t('Now playing')} </span>
          {inFlight ? (
            <>
              <span aria-hidden>{SOURCE_ICONS[inFlight.source]}</span> <b dir="auto">{inFlight.nickname}</b>
              {winner && ` → ${winner}`}
            </>
          ) : (
            t('Nothing playing')
          )}
        </p>
        <div className={styles.actions}>
          <Button
            size="small"
            look="quiet"
            disabled={!inFlight || skip.isPending}
            onClick={repeatedPress(() => skip.mutate(kind))}
          >
            {t('Skip current')}
          </Button>
          <Button
            size="small"
            look="quiet"
            disabled={isEmpty || clear.isPending}
            onClick={() => clear.mutate(kind)}
          >
            {t('Clear queue')}
          </Button>
        </div>
      </div>
      <PauseCallout {...queue} />
      <p className={styles.waiting}>
        <span className={styles.label}>
          {queuedTotal ? t('Waiting: {count}', { count: queuedTotal }) : t('Nobody waiting')}
        </span>
        {queuedTotal > queued.length && (
          <span className={styles.label}>{t('+{count} more', { count: queuedTotal - queued.length })}</span>
        )}
        {queued.map(({ nickname, source }, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: one viewer may wait several times
          <span key={place} className={styles.viewer} title={nickname}>
            <span aria-hidden>{SOURCE_ICONS[source]}</span> <bdi>{nickname}</bdi>
          </span>
        ))}
      </p>
      {dropped + instantBacklog > 0 && (
        <p className={styles.line}>
          {instantBacklog > 0 && (
            <span className={styles.label}>
              {t('Firing without animation: {count}', { count: instantBacklog })}
            </span>
          )}
          {dropped > 0 && (
            <span className={styles.label}>{t('Dropped this session: {count}', { count: dropped })}</span>
          )}
        </p>
      )}
    </section>
  );
}
