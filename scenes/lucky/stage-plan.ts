/*
 * Prepares a play message for drawing and works out its plan on the stage's side.
 */
import { isLuckyDesignFor, isLuckyKind } from '#shared/lucky/designs.ts';
import { planTimeline } from '#shared/lucky/plan/plan-timeline.ts';
import type { LuckyPlan } from '#shared/lucky/plan/types.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { sanitizeLuckyStyle } from '#shared/lucky/style.ts';
import { isLuckyThemeId } from '#shared/lucky/theme-ids.ts';

/**
 * Image paths that begin with a slash get `serviceUrl` in front, and other addresses stay as they
 * are. A kind that isn't known has its style sanitized as a wheel's.
 */
export const luckyStagePlay = (message: LuckyPlayMessage, serviceUrl = ''): LuckyPlayMessage => ({
  ...message,
  items: message.items.map((item) =>
    item.imageUrl?.startsWith('/') ? { ...item, imageUrl: serviceUrl + item.imageUrl } : item,
  ),
  style: sanitizeLuckyStyle(isLuckyKind(message.kind) ? message.kind : 'wheel', message.style),
});

/** The main process's plan once more. Null for what this build can't draw, such as a newer launcher's design. */
export function luckyStagePlan(play: LuckyPlayMessage, reducedEffects: boolean): LuckyPlan | null {
  if (!isLuckyThemeId(play.theme) || !isLuckyDesignFor(play.kind, play.design)) return null;
  // The message carries only the resulting time, so the choice is read back from it: 0 means at
  // the start.
  const fireOn = play.timeline.fireMs === 0 ? 'start' : 'land';
  return planTimeline({ ...play, holdMs: play.style.holdMs, fireOn, reducedEffects });
}
