/*
 * Draws one stream overlay with made-up data, under settings for ground, motion, content and
 * style. The overlay's type decides how its sample state is built, and the number of events sent
 * moves that state on. The state may then be inflated for the crowded setting or left out for the
 * empty one. Before drawing, style and state pass through the type's own sanitizers.
 */
import { kindFamily } from '#launcher/pages/overlays/families.ts';
import { previewState, sampleRoomTotal } from '#launcher/pages/overlays/goal-editing.ts';
import { OverlayDraw } from '#launcher/pages/overlays/preview/overlay-draw.tsx';
import type { SampleGifts } from '#launcher/pages/overlays/preview/samples.ts';
import { sampleKindState, sampleViewer } from '#launcher/pages/overlays/preview/samples.ts';
import { withTestGifts } from '#launcher/pages/overlays/preview/test-gifts.ts';
import { OverlayFrame } from '#scenes/overlays/overlay-frame.tsx';
import type { OverlayContent } from '#scenes/overlays/overlay-view.tsx';
import type { StreamOverlayDefinition } from '#shared/stream-overlays/registry.ts';
import { STREAM_OVERLAY_REGISTRY } from '#shared/stream-overlays/registry.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { isGoalOverlayType } from '#shared/stream-overlays/types.ts';
import styles from './overlays.module.css';

export interface TileSettings {
  ground: 'dark' | 'bright';
  motion: 'moving' | 'still';
  content: 'samples' | 'crowded' | 'empty';
  /**
   * Palette and font are plain strings here; together with the design they go through
   * sanitizeStyle before they are drawn.
   */
  palette: string;
  font: string;
}

interface TileProps extends TileSettings {
  type: StreamOverlayType;
  design: string;
  gifts: SampleGifts;
  /** How many events have been sent. */
  events: number;
}

/** Long names and large numbers, in every state alike. */
function crowd(key: string, value: unknown): unknown {
  // Runs as a JSON.parse reviver, so it meets keys at any depth. Ana becomes "Ana the Magnificent
  // of Skyward Isles".
  if (key === 'name' || key === 'label') return `${value} the Magnificent of Skyward Isles`;
  // The type check leaves a nested object under the same key alone; a score of 20 becomes 2460.
  return typeof value === 'number' && (key === 'value' || key === 'score') ? value * 123 : value;
}

function sampleOf({ type, gifts, events, content }: TileProps) {
  if (isGoalOverlayType(type)) {
    const config = STREAM_OVERLAY_REGISTRY[type].defaultConfig();
    // Each event adds a fifth of the goal to the sample total: with a goal of 50, three events add
    // 30, and five add the whole goal.
    return previewState(
      config,
      config.label,
      sampleRoomTotal(config) + Math.round(events * 0.2 * config.goal),
    );
  }
  if (kindFamily(type) === 'alert') {
    // The event count is the sequence number in both places, so a new event reads as a new alert
    // with another viewer.
    return { stream: 'sample', seq: events, recent: [{ seq: events, viewer: sampleViewer(events) }] };
  }
  // Crowded means more entries here, 7 instead of 3, on top of the longer names that are applied
  // later.
  const sample = sampleKindState(type, { count: content === 'crowded' ? 7 : 3, gifts });
  return withTestGifts(type, sample, events, { popRoses: 30 });
}

/** Without a state it is the resting one. */
function contentOf<Type extends StreamOverlayType>(
  type: Type,
  look: object,
  state: unknown,
): OverlayContent<Type> {
  const definition: StreamOverlayDefinition<Type> = STREAM_OVERLAY_REGISTRY[type];
  // A null from the sanitizer leads to the initial state, so the empty setting gets a complete
  // state to draw.
  return {
    type,
    style: definition.sanitizeStyle(look),
    state: definition.sanitizeLiveState(state) ?? definition.initialState(definition.defaultConfig(), true),
  };
}

export function Tile(props: TileProps) {
  const { type, design, palette, font, ground, motion, content, events } = props;
  // The round trip through JSON makes a changed copy and leaves the sample untouched, but it needs
  // values that JSON can hold. The comma in the type parameter keeps TSX from reading it as a tag.
  const shape = <Value,>(value: Value): Value =>
    content === 'crowded' ? JSON.parse(JSON.stringify(value), crowd) : value;
  // The empty setting passes null without building a sample. The sample viewer is given until the
  // first event is sent, and the event count is also the celebrate key, so it changes with each
  // event.
  return (
    <div className={styles.stage} data-ground={ground}>
      <OverlayFrame type={type}>
        <OverlayDraw
          {...contentOf(type, { design, palette, font }, content === 'empty' ? null : shape(sampleOf(props)))}
          still={motion === 'still'}
          celebrateKey={events}
          sampleViewer={events === 0 ? shape(sampleViewer(0)) : undefined}
          skipExistingAlerts={false}
        />
      </OverlayFrame>
    </div>
  );
}
