/*
 * Draws the like-goal bars of an overlay, each where its element says. Progress and completed
 * goals arrive beside the overlay and are matched to the bars by element id. Without an overlay
 * nothing is drawn.
 */
import { useFontLinks } from '#scenes/common/use-font-links.ts';
import { LikesGoalBar } from '#scenes/likes-goal/bar.tsx';
import type { BarProgress } from '#scenes/likes-goal/goals.ts';
import { progressToFirstGoal } from '#scenes/likes-goal/goals.ts';
import type { ClassicOverlay, OverlayElement } from '#shared/rules/classic-overlays.ts';
import { parseLikesGoalConfig } from '#shared/rules/likes-goal.ts';
import { streamOverlayFontHref } from '#shared/stream-overlays/fonts.ts';
import { useCelebrateKey } from './use-celebrate-key.ts';
import type { StreamViewProps } from './view.ts';

interface ClassicState {
  overlay?: ClassicOverlay;
  goals?: (BarProgress & { elementId: string })[];
  /** The elements whose goal this very event completes. */
  completed?: string[];
}

/** Longer than any celebration. */
const CELEBRATING_MS = 1200;

/**
 * A component for each bar, because hooks can't be called in a loop whose length changes with the
 * elements.
 */
function PlacedBar({
  element,
  state,
  receivedAt,
}: StreamViewProps<ClassicState> & { element: OverlayElement }) {
  const { id, x, y, scale, zIndex } = element;
  const config = parseLikesGoalConfig(element.config);
  // A bar without posted progress starts at 0 likes towards its first goal.
  const progress = state.goals?.find(({ elementId }) => elementId === id) ?? progressToFirstGoal(config, 0);
  const celebrateKey = useCelebrateKey(state.completed?.includes(id), receivedAt, CELEBRATING_MS);
  useFontLinks([streamOverlayFontHref(config.fontFamily)]);

  // Scaling from the top left corner keeps that corner at x and y. From the centre, a bar 100 px
  // wide at scale 2 would begin 50 px further left.
  return (
    <div
      style={{
        position: 'absolute',
        left: x,
        top: y,
        zIndex,
        transform: `scale(${scale})`,
        transformOrigin: '0 0',
      }}
    >
      <LikesGoalBar config={config} progress={progress} celebrateKey={celebrateKey} />
    </div>
  );
}

/** Of an older overlay's elements, only the like-goal bars are drawn. */
export const ClassicPage = (props: StreamViewProps<ClassicState>) =>
  props.state.overlay?.elements
    .filter(({ type }) => type === 'like_goal')
    .map((element) => <PlacedBar key={element.id} element={element} {...props} />);
