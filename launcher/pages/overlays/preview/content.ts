import type { OverlayContent } from '#scenes/overlays/overlay-view.tsx';
import type { LikeGoalDefaultConfig } from '#shared/stream-overlays/goal.ts';
import type { OverlayState, OverlayStyle } from '#shared/stream-overlays/records.ts';
import { STREAM_OVERLAY_REGISTRY } from '#shared/stream-overlays/registry.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { isGoalOverlayType } from '#shared/stream-overlays/types.ts';
import { previewState, sampleRoomTotal } from '../goal-editing.ts';
import type { SampleGifts } from './samples.ts';
import { sampleKindState } from './samples.ts';

const SAMPLE_RULE: LikeGoalDefaultConfig = { goal: 2000, onComplete: 'add', addAmount: null, label: '' };

/** Keeps a type, its style and its state together for the compiler. */
export const contentOf = <Type extends StreamOverlayType>(
  type: Type,
  style: OverlayStyle<Type>,
  state: OverlayState<Type>,
): OverlayContent<Type> => ({ type, style, state });

export const withDesign = <Type extends StreamOverlayType>(
  { type, style, state }: OverlayContent<Type>,
  design: string,
): OverlayContent<Type> => contentOf(type, { ...style, design }, state);

export const sampleGoalState = (rule = SAMPLE_RULE) => previewState(rule, rule.label, sampleRoomTotal(rule));

/** A type as it comes, for those who haven't made one yet, with `words` in place of the English ones. */
export const typeSample = (
  type: StreamOverlayType,
  gifts: SampleGifts,
  words: { title?: string; template?: string },
): OverlayContent =>
  contentOf(
    type,
    { ...STREAM_OVERLAY_REGISTRY[type].defaultStyle, ...words },
    isGoalOverlayType(type) ? sampleGoalState() : sampleKindState(type, { count: 3, gifts }),
  );
