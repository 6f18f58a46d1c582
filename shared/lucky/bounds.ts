export const LUCKY_ENTRY_BOUNDS = {
  /** 0 excludes the entry. */
  weight: { min: 0, max: 100, default: 10 },
  recurrence: { min: 1, max: 10, default: 1 },
  delayMs: { min: 0, max: 60_000, default: 0 },
  labelMaxLength: 32,
  params: { maxKeys: 20, keyMaxLength: 64, valueMaxLength: 200 },
} as const;

export const LUCKY_TRIGGER_BOUNDS = {
  unitsPerPlay: { min: 1, max: 1000, default: 1 },
  minUnitValue: { min: 0, max: 1_000_000, default: 0 },
  likesRequired: { min: 15, max: 100_000, default: 100 },
  cooldownMs: { min: 0, max: 3_600_000 },
  userCooldownMs: { min: 0, max: 86_400_000 },
} as const;

/** The cooldowns that a new trigger starts with. */
export const LUCKY_TRIGGER_TYPE_DEFAULTS = {
  gift: { cooldownMs: 0, userCooldownMs: 0 },
  follower: { cooldownMs: 0, userCooldownMs: 0 },
  share: { cooldownMs: 0, userCooldownMs: 60_000 },
  like: { cooldownMs: 10_000, userCooldownMs: 0 },
  subscribe: { cooldownMs: 0, userCooldownMs: 0 },
  chat_command: { cooldownMs: 0, userCooldownMs: 30_000 },
} as const;

export const LUCKY_MAX_TRIGGERS_PER_WIDGET = 50;
export const LUCKY_QUICK_START_ENTRIES = { wheel: 8, cards: 6 } as const;
