import type { Live } from '../live.ts';
import { executeRepeatedly } from '../repeated-mapping.ts';
import type { ChatMessage } from './chat.ts';

/** Messages that are commands of the game. */
export function handleChatForCommands(live: Live, { text, user, sender, isSubscriber }: ChatMessage): void {
  const { triggers, cooldowns } = live.session;
  const handle = user?.handle?.toLowerCase();
  for (const mapping of triggers.mappings.chatCommands.get(text) ?? []) {
    const { id, subscribersOnly, cooldownMs, userCooldownMs } = mapping;
    if (subscribersOnly && !isSubscriber) continue;
    // A message that the global cooldown blocks doesn't start its viewer's own.
    if (cooldowns.chatCommands.isResting(id, cooldownMs)) continue;
    if (handle && !cooldowns.chatViewers.pass(id, userCooldownMs, handle)) continue;
    cooldowns.chatCommands.start(id);
    executeRepeatedly(live, mapping, `${sender.nickname} typed ${text}`, sender);
  }
}
