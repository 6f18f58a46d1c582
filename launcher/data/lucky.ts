import type { LivePlatform } from '#shared/live/platforms.ts';
import type { LuckyKind, LuckyTrigger } from '#shared/lucky/live-config.ts';
import type { LuckyWidget, LuckyWidgetChange, LuckyWidgetsResult } from '#shared/lucky/records.ts';
import { api } from './api.ts';
import { stableQuery } from './query.ts';
import { luckyKeys } from './query-keys.ts';
import { recordWrite, useRecordWrite } from './saving/record-write.ts';

export const luckyOpts = {
  widgets: stableQuery(luckyKeys.widgets, () => api.getLuckyWidgets()),
  profiles: (kind: LuckyKind) => stableQuery(luckyKeys.profiles(kind), () => api.getLuckyProfiles({ kind })),
  triggers: (kind: LuckyKind) => stableQuery(luckyKeys.triggers(kind), () => api.getLuckyTriggers({ kind })),
};

export const activePlatformTriggers = (triggers: readonly LuckyTrigger[], platform: LivePlatform) =>
  triggers.filter((trigger) => (trigger.platform ?? 'tiktok') === platform);

export const enabledTriggers = (triggers: readonly LuckyTrigger[], platform: LivePlatform) =>
  activePlatformTriggers(triggers, platform).filter(({ enabled }) => enabled);

export const patchWidgetCache = (
  { widgets }: LuckyWidgetsResult,
  kind: LuckyKind,
  update: (widget: LuckyWidget | null) => LuckyWidget | null,
): LuckyWidgetsResult => ({ widgets: { ...widgets, [kind]: update(widgets[kind]) } });

/** The kind alone creates the widget, with its link. */
export const updateLuckyWidget = recordWrite({
  key: (_: LuckyWidgetChange & { kind: LuckyKind }) => luckyOpts.widgets.queryKey,
  // Switching off must not wait for a slow save of the look.
  lane: ({ kind, enabled }) => `lucky:${kind}:${enabled === undefined ? 'settings' : 'switch'}`,
  send: (change) => api.updateLuckyWidget(change),
  optimistic: (result, { kind, enabled }) =>
    patchWidgetCache(result, kind, (widget) => widget && { ...widget, enabled: enabled ?? widget.enabled }),
  // The rest of the answer may be older than another write's.
  answered: (result, answer, { kind, enabled, style, playConfig }) =>
    patchWidgetCache(result, kind, (widget) => ({
      ...(widget ?? answer),
      ...(enabled !== undefined && { enabled: answer.enabled }),
      ...(style && { style: answer.style }),
      ...(playConfig && { playConfig: answer.playConfig }),
    })),
});

export const useUpdateLuckyWidget = (meta?: { showsOwnErrors: boolean }) =>
  useRecordWrite(updateLuckyWidget, meta);
