import type { LiveViewerEvents } from '#shared/live/events.ts';
import { handleFollow, handleSubscribe } from './audience/follows.ts';
import { handleLike } from './audience/likes.ts';
import { handleShare } from './audience/shares.ts';
import type { LiveConnector } from './connectors/connector.ts';
import { readPayload } from './connectors/payload-schemas.ts';
import { handleChat } from './effects/chat.ts';
import { handleGift } from './gift-intake.ts';
import type { Live } from './live.ts';
import type { Effect } from './run-effects.ts';
import { runEffects } from './run-effects.ts';
import { withReadableNames } from './viewer.ts';

/** The handler of each viewer event. */
const HANDLERS: { [E in keyof LiveViewerEvents]: Effect<LiveViewerEvents[E]> } = {
  gift: handleGift,
  follow: handleFollow,
  subscribe: handleSubscribe,
  share: handleShare,
  like: handleLike,
  chat: handleChat,
};

export function listenToViewers(live: Live, connector: LiveConnector): void {
  // One log line for each kind of flaw: a broken source sends the same one with every event.
  const logged = new Set<string>();
  for (const name of Object.keys(HANDLERS) as (keyof LiveViewerEvents)[]) {
    const handler = HANDLERS[name] as Effect<LiveViewerEvents[typeof name]>;
    connector.on(name, (payload) => {
      const { sound, flaw } = readPayload(name, payload);
      if (sound) runEffects(live, [handler], { ...sound, user: withReadableNames(sound.user) });
      if (flaw === null || logged.has(`${name}.${flaw}`)) return;
      logged.add(`${name}.${flaw}`);
      const message = sound ? 'Live: Left out a malformed member' : 'Live: Ignored a malformed event';
      live.deps.log('warn', message, { event: name, member: flaw });
    });
  }
}
