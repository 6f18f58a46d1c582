/*
 * Gives each live stream a simulated audience while practice is switched on. Streams are
 * registered by `begin` and removed by the function it returns, while `audience` switches all
 * registered ones at once. The rules are read from the store whenever the audience asks, so a
 * changed rule counts without a restart.
 */
import type { Cancel, Clock } from '#shared/clock.ts';
import type { StoredAccount } from './accounts.ts';
import type { GiftCatalogue } from './gift-catalogue.ts';
import { startAudience } from './relay/audience.ts';
import type { RelayStream } from './relay/stream.ts';
import type { StreamingSession } from './sessions.ts';
import type { Store } from './store.ts';

interface PracticeOptions {
  clock: Clock;
  random(): number;
  store: Store;
  gifts: GiftCatalogue;
  /**
   * Only the state at the start; `audience` changes it later.
   */
  on: boolean;
}

/** Everything that a viewer can set off while this game is live. */
export const rulesInPlay = (
  { mappings, sounds, scares, webhooks, lucky, muteWheel }: StoredAccount,
  liveGameId: StreamingSession['gameId'],
) =>
  [
    ...mappings.filter(({ gameId }) => gameId === liveGameId),
    ...sounds,
    ...scares,
    ...webhooks,
    ...(muteWheel?.config.triggers ?? []),
    ...Object.values(lucky.triggers).flat(),
  ].filter((rule) => rule.enabled && rule.platform === 'tiktok');

/** An audience for every live stream, as long as practice is switched on. */
export function createPractice({ clock, random, store, gifts, on }: PracticeOptions) {
  // Streams are listed while practice is off too, with a stop that does nothing, so that switching
  // it on can reach them.
  const streams = new Map<RelayStream, { session: StreamingSession; stop: Cancel }>();
  let wanted = on;

  const play = (stream: RelayStream, session: StreamingSession) =>
    startAudience({
      clock,
      random,
      gifts: gifts.all.filter(
        ({ platform, isActive, availability }) =>
          platform === 'tiktok' && isActive && availability === 'available',
      ),
      rules: () =>
        store.state.accounts
          .filter((account) => account.user.id === session.accountId)
          .flatMap((account) => rulesInPlay(account, session.gameId)),
      send: (event, payload) => stream.send(event, payload),
    });

  return {
    begin(stream: RelayStream, session: StreamingSession): () => void {
      streams.set(stream, { session, stop: wanted ? play(stream, session) : () => {} });
      return () => {
        // Looked up only now, because `audience` may have replaced the stop since `begin`. A
        // second call finds no entry and does nothing.
        streams.get(stream)?.stop();
        streams.delete(stream);
      };
    },
    audience(now: boolean): void {
      // Without this, a repeated "on" would restart every audience and set its like total back to
      // 0.
      if (now === wanted) return;
      wanted = now;
      for (const [stream, entry] of streams) {
        entry.stop();
        entry.stop = wanted ? play(stream, entry.session) : () => {};
      }
    },
  };
}
