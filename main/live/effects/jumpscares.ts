import { activityLabel } from '#shared/live/activity-labels.ts';
import type { JumpscareMapping, JumpscareShowRequest } from '#shared/rules/effects.ts';
import type { LikeBatch } from '../audience/likes.ts';
import type { NormalizedGiftEvent } from '../gift-event.ts';
import type { Live } from '../live.ts';
import { toTelemetryTriggerType } from '../mapping-outcome.ts';
import { likeThreshold } from '../threshold-carry.ts';
import { matchGiftIndex, onPlatform } from '../trigger-indexes.ts';
import type { Viewer } from '../viewer.ts';
import type { ChatMessage } from './chat.ts';
import { reportEffect } from './effect-report.ts';
import { playSound, playsAtOnce } from './sounds.ts';

/** The window that shows pictures over the game. */
export interface ScareWindow {
  show(request: JumpscareShowRequest): void;
  /** Opens it ahead of the first picture. */
  prepare(): void;
}

export function executeJumpscare(
  live: Live,
  { canonicalGiftId: giftId, newUnits }: NormalizedGiftEvent,
): void {
  for (const mapping of matchGiftIndex(live.session.triggers.scares.gifts, giftId)) {
    for (let unit = 0; unit < playsAtOnce(newUnits); unit++) scare(live, mapping, giftId, unit > 0);
  }
}

export function executeFollowerJumpscare(live: Live, { name }: Viewer): void {
  for (const mapping of live.session.triggers.scares.follower) {
    fireJumpscareForMapping(live, mapping, activityLabel.scare(activityLabel.follow(name)));
  }
}

export function executeShareJumpscare(live: Live, { name }: Viewer): void {
  for (const mapping of live.session.triggers.scares.share) {
    fireJumpscareForMapping(live, mapping, activityLabel.scare(activityLabel.share(name)));
  }
}

export function executeLikeJumpscare(live: Live, { likerKey, name, batchCount }: LikeBatch): void {
  const { triggers, carried } = live.session;
  // Likes that come while scares are off don't count.
  if (!live.switches.jumpscares) return;
  for (const mapping of triggers.scares.like) {
    const threshold = likeThreshold(mapping);
    const times = carried.scares.add(`${likerKey}-${mapping.id}`, batchCount, threshold);
    for (let time = 0; time < playsAtOnce(times); time++) {
      const label = activityLabel.scare(activityLabel.like(name, threshold));
      fireJumpscareForMapping(live, mapping, label, time > 0);
    }
  }
}

export function handleChatForJumpscare(live: Live, { text, sender }: ChatMessage): void {
  for (const mapping of live.session.triggers.scares.chatCommands.get(text) ?? []) {
    fireJumpscareForMapping(live, mapping, activityLabel.scare(`${sender.nickname} typed ${text}`));
  }
}

/** Gifts have a line of their own in the activity feed; every other scare writes one. */
function fireJumpscareForMapping(
  live: Live,
  mapping: JumpscareMapping,
  label: string,
  isSilent = false,
): void {
  if (!scare(live, mapping, mapping.giftId, isSilent)) return;
  const { push, clock } = live.deps;
  push('LIVE_EVENT_LOG', { trigger: mapping.trigger, label, timestamp: clock.now() });
}

/** False when the rule is on cooldown, or scares are switched off. */
function scare(live: Live, mapping: JumpscareMapping, giftId: string | null, isSilent: boolean): boolean {
  const { id, cooldownMs, mediaUrl, mediaType, displayDurationMs, mediaSize, trigger } = mapping;
  if (!live.switches.jumpscares || !live.session.cooldowns.scares.pass(id, cooldownMs)) return false;
  if (!isSilent) playSound(live, mapping, 'jumpscare');
  if (mediaUrl) live.deps.scareWindow.show({ mediaUrl, mediaType, displayDurationMs, mediaSize });
  reportEffect(live, id, { commandCode: 'jumpscare', triggerType: toTelemetryTriggerType(trigger), giftId });
  return true;
}

/** A picture appears without delay when its window is open before. */
export function prepareScares({ config, deps }: Live): void {
  const { jumpscareMappings = [], platform = 'tiktok' } = config ?? {};
  if (onPlatform(jumpscareMappings, platform).some(({ mediaUrl }) => mediaUrl)) deps.scareWindow.prepare();
}
