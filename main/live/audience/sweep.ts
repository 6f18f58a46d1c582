/*
 * Clears out what the session remembers about cooldowns, carried amounts, viewers and speech.
 * Cooldown entries hold only a rule's id, so the rules are first indexed by id and each store
 * looks up the length that the current config gives.
 */
import type { Live } from '../live.ts';

const byId = <R extends { id: string }>(rules: readonly R[] = []): ReadonlyMap<string, R> =>
  new Map(rules.map((rule) => [rule.id, rule]));

/** Removes expired entries: a stream runs for hours, and its viewers come and go. */
export function sweepStaleMaps({ config, session, speech, deps }: Live): void {
  const { cooldowns, carried, followed, subscribed } = session;
  const mappings = byId(config?.mappings);
  const sounds = byId(config?.soundboardMappings);
  const scares = byId(config?.jumpscareMappings);
  const webhooks = byId(config?.webhookMappings);
  const lucky = byId(config?.lucky?.triggers);
  // The lookup yields undefined for a rule that was deleted, and for every id while there is no
  // config.
  cooldowns.chatCommands.sweep((id) => mappings.get(id)?.cooldownMs);
  cooldowns.chatViewers.sweep((id) => mappings.get(id)?.userCooldownMs);
  cooldowns.shareViewers.sweep((id) => mappings.get(id)?.userCooldownMs);
  cooldowns.sounds.sweep((id) => sounds.get(id)?.cooldownMs);
  cooldowns.scares.sweep((id) => scares.get(id)?.cooldownMs);
  cooldowns.webhooks.sweep((id) => webhooks.get(id)?.cooldownMs);
  cooldowns.luckyTriggers.sweep((id) => lucky.get(id)?.cooldownMs);
  cooldowns.luckyViewers.sweep((id) => lucky.get(id)?.userCooldownMs);
  for (const carry of Object.values(carried)) carry.sweep();
  // No rule sets a length here, so these get the present time instead.
  for (const viewers of [followed, subscribed]) viewers.prune(deps.clock.now());
  speech.sweep();
}
