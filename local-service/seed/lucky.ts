import { LUCKY_TRIGGER_TYPE_DEFAULTS } from '#shared/lucky/bounds.ts';
import type { LuckyKind, LuckyTrigger, LuckyTriggerInput } from '#shared/lucky/live-config.ts';
import type { LuckyEntry, LuckyProfile } from '#shared/lucky/records.ts';
import { luckyEntrySchema, luckyLiveWidgetSchema, luckyTriggerSchema } from '#shared/lucky/records-schema.ts';
import type { StoredLucky } from '../records.ts';

/** A command by its code, or a challenge by its text. */
type EntrySeed = Partial<LuckyEntry> & { code?: string };

const ENTRIES: Record<LuckyKind, Record<string, readonly EntrySeed[]>> = {
  wheel: {
    'skyward-isles': [
      { code: 'lightning', weight: 15, audioUploadId: 'sound-thunder' },
      { code: 'spawn_sheep', weight: 15, recurrence: 3 },
      { code: 'heal_player', weight: 15 },
      { label: 'Sing the next line' },
      { code: 'tame_friend', label: 'A fox for you', commandParams: { name: '{nickname}' } },
      { code: 'swap_hands', delayMs: 1000 },
      { code: 'low_gravity' },
      { code: 'tilt_island', weight: 2 },
    ],
    'moss-and-mire': [
      { code: 'spawn_frogs', weight: 20, audioUploadId: 'sound-quack' },
      { code: 'rain' },
      { code: 'giant_pumpkin' },
      { code: 'give_coins', recurrence: 2 },
      { label: 'Talk like a frog' },
      { code: 'flood', weight: 3 },
    ],
  },
  cards: {
    'skyward-isles': [
      { code: 'drop_crate', weight: 25 },
      { code: 'slippery_ground', weight: 20, recurrence: 2 },
      { code: 'spawn_whale', audioUploadId: 'sound-air-horn' },
      { code: 'repair_bridges' },
      { label: 'One minute without jumping' },
      { code: 'clear_creatures', weight: 4 },
    ],
    'moss-and-mire': [
      { code: 'new_hat' },
      { code: 'release_goats' },
      { code: 'mist' },
      { code: 'give_seeds' },
    ],
  },
};

type TriggerSeed = LuckyTriggerInput & Pick<LuckyTrigger, 'trigger'>;

/** Follows, shares and likes have rules of their own on every game, so their triggers start switched off. */
const TRIGGERS: Record<LuckyKind, readonly TriggerSeed[]> = {
  wheel: [
    { trigger: 'gift', giftId: 'tiktok-lucky-clover' },
    { trigger: 'chat_command', chatCommand: '!spin' },
    { trigger: 'follower', enabled: false },
    { trigger: 'like', likesRequired: 300, enabled: false },
    { trigger: 'subscribe', platform: 'kick' },
  ],
  cards: [
    { trigger: 'gift', giftId: 'tiktok-card-trick' },
    { trigger: 'chat_command', chatCommand: '!draw', subscribersOnly: true },
    { trigger: 'share', enabled: false },
    { trigger: 'gift', minUnitValue: 500, enabled: false },
  ],
};

const profiles = (kind: LuckyKind): LuckyProfile[] =>
  Object.entries(ENTRIES[kind]).map(([slug, seeds]) => ({
    kind,
    gameId: `game-${slug}`,
    enabled: true,
    entries: seeds.map(({ code, ...seed }) =>
      luckyEntrySchema.parse({
        id: code ?? 'challenge',
        enabled: true,
        ...(code
          ? { type: 'command', commandId: `${slug}.${code}`, commandCode: code }
          : { type: 'challenge' }),
        ...seed,
      }),
    ),
  }));

const triggers = (kind: LuckyKind): LuckyTrigger[] =>
  TRIGGERS[kind].map((seed, index) =>
    luckyTriggerSchema.parse({
      id: `${kind}-trigger-${index + 1}`,
      kind,
      enabled: true,
      ...LUCKY_TRIGGER_TYPE_DEFAULTS[seed.trigger],
      ...seed,
    }),
  );

const byKind = <T>(make: (kind: LuckyKind) => T) => ({ wheel: make('wheel'), cards: make('cards') });

export const seededLucky = (): StoredLucky => ({
  widgets: byKind((kind) => luckyLiveWidgetSchema.parse({ kind, enabled: true })),
  profiles: byKind(profiles),
  triggers: byKind(triggers),
});
