import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { giftOpts } from '#launcher/data/mappings.ts';
import { useStreamOverlaysLive } from '#launcher/data/stream-overlays-live.ts';
import type { OverlayContent } from '#scenes/overlays/overlay-view.tsx';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { BalloonPopConfig, LeaderConfig } from '#shared/stream-overlays/configs.ts';
import { BALLOON_POP_LIMITS } from '#shared/stream-overlays/limits.ts';
import type { KindOverlay, KindOverlayType } from '../families.ts';
import { contentOf } from '../preview/content.ts';
import type { SampleGifts } from '../preview/samples.ts';
import { pickSampleGifts, sampleKindState } from '../preview/samples.ts';
import { withTestGifts } from '../preview/test-gifts.ts';

export type KindContent = OverlayContent<KindOverlayType>;

export interface KindSample {
  gifts: SampleGifts;
  /** How many test gifts have been sent. */
  testGifts: number;
}

/** What is counted; a type without one of these settings reads its plain value. */
export function countingOf({ defaultConfig }: KindOverlay) {
  const config: Partial<LeaderConfig & BalloonPopConfig> = defaultConfig;
  const {
    count = 1,
    keepForDay = false,
    popRoses = BALLOON_POP_LIMITS.popRoses.default,
    likes = true,
  } = config;
  return { count, keepForDay, popRoses, likes };
}

/** Until the catalogue is there, or without it, the gifts have no pictures. */
export function useSampleGifts(platform: LivePlatform): SampleGifts {
  const { data } = useQuery(giftOpts.list(platform));
  return useMemo(() => pickSampleGifts(data ?? []), [data]);
}

/** The stream's own state, else the samples. The caller renders again with every change on stream. */
export function useKindPreview(overlay: KindOverlay, { gifts, testGifts }: KindSample, followsStream = true) {
  const { id, type, style } = overlay;
  const { count, popRoses } = countingOf(overlay);
  const liveState = useStreamOverlaysLive(({ live, overlays }) => {
    const state = live && followsStream ? overlays[id]?.state : undefined;
    return state && !('goal' in state) ? state : null;
  });

  const state = useMemo(() => {
    if (!liveState)
      return withTestGifts(type, sampleKindState(type, { count, gifts }), testGifts, { popRoses });
    // The stream follows a new count only once it is saved.
    return 'entries' in liveState
      ? { ...liveState, slots: count, entries: liveState.entries.slice(0, count) }
      : liveState;
  }, [liveState, type, count, gifts, testGifts, popRoses]);

  const content: KindContent = contentOf(type, style, state);
  return {
    content,
    isLive: liveState !== null,
    /** A scene takes its first state as history, so it starts again when the samples get their pictures. */
    sceneKey: liveState ? 'live' : gifts.small.image,
  };
}
