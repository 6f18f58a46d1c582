import { sanitizeMuteWheelConfig } from '#shared/mute-wheel/config.ts';
import { OVERLAY_CATALOG, OVERLAY_TYPE_META } from '#shared/stream-overlays/catalog.ts';
import { STREAM_OVERLAY_REGISTRY } from '#shared/stream-overlays/registry.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import type { StoredMuteWheel, StoredOverlay } from '../records.ts';

export const newOverlay = (type: StreamOverlayType, label?: string): StoredOverlay => ({
  id: `overlay-${type}`,
  type,
  name: OVERLAY_TYPE_META[type].name,
  enabled: true,
  sortOrder: 0,
  style: STREAM_OVERLAY_REGISTRY[type].defaultStyle,
  defaultConfig: STREAM_OVERLAY_REGISTRY[type].defaultConfig(label),
  games: [],
});

const gameGoal = (slug: string, goal: number, label: string, commandCode?: string) => ({
  gameId: `game-${slug}`,
  config: STREAM_OVERLAY_REGISTRY.like_goal.sanitizeGameConfig({
    goal,
    label,
    event: commandCode && { commandId: `${slug}.${commandCode}`, commandCode },
  }),
});

const bell = { id: 'sound-bell', url: '/art/sound/Bell.wav', name: 'Bell' };

const CHANGES: Partial<Record<StreamOverlayType, Partial<StoredOverlay>>> = {
  like_goal: {
    style: { celebrate: 'confetti' },
    games: [
      gameGoal('skyward-isles', 500, 'Likes for the isles'),
      gameGoal('moss-and-mire', 2000, 'Make it rain', 'rain'),
    ],
  },
  share_goal: {
    style: { design: 'arcade', palette: 'aqua', sound: bell },
    games: [gameGoal('skyward-isles', 25, 'Call the sky whale', 'spawn_whale')],
  },
  follower_goal: { style: { design: 'card', palette: 'grape' } },
  coin_goal: { style: { design: 'glow', palette: 'gold' } },
  follower_alert: { style: { sound: bell } },
  top_gifters: { defaultConfig: { count: 5, keepForDay: true } },
  top_likers: { style: { design: 'podium' } },
  top_gift: { defaultConfig: { keepForDay: true } },
};

/** One of each type, with ids such as "overlay-coin_jar". */
export const seededOverlays = (): StoredOverlay[] =>
  OVERLAY_CATALOG.map(({ id: type }, sortOrder) => {
    const overlay = newOverlay(type);
    const changes = CHANGES[type];
    return structuredClone({
      ...overlay,
      ...changes,
      sortOrder,
      style: { ...overlay.style, ...changes?.style },
    });
  });

export const seededMuteWheel = (): StoredMuteWheel => ({
  enabled: true,
  config: sanitizeMuteWheelConfig({
    triggers: [
      { id: 'mute-big-gift', action: 'mute', trigger: 'gift', minUnitValue: 99 },
      { id: 'mute-chat', action: 'mute', trigger: 'chat_command', chatCommand: '!mute', cooldownMs: 60_000 },
      { id: 'demute-likes', action: 'demute', trigger: 'like', likesRequired: 100 },
      {
        id: 'unmute-chat',
        action: 'unmute',
        trigger: 'chat_command',
        chatCommand: '!unmute',
        subscribersOnly: true,
      },
    ],
  }),
});
