/** Every key of the query cache. A family's root is the prefix of all its keys. */

export const authKeys = { all: ['auth'], me: ['auth', 'me'] } as const;
export const appStatusKeys = { all: ['appStatus'] } as const;
export const systemKeys = {
  all: ['system'],
  appVersion: ['system', 'appVersion'],
  autoUpdate: ['system', 'autoUpdate'],
  serviceUrl: ['system', 'serviceUrl'],
  audioOutput: ['system', 'audioOutput'],
  giftRegion: ['system', 'giftRegion'],
} as const;
export const featureFlagKeys = { all: ['feature-flags'], snapshot: ['feature-flags', 'snapshot'] } as const;
export const legalKeys = {
  all: ['legal'],
  // The user's id is part of the key, so accounts on one computer don't share an answer;
  // `legalKeys.all` still matches the checks of every user.
  check: (userId: string) => ['legal', 'check', userId] as const,
} as const;

/** The library is outside the catalogue's root, so invalidating one never refetches the other. */
export const gameKeys = { all: ['games'], list: ['games', 'list'], userGames: ['userGames'] } as const;
/** Prefix of the probes' keys. It is under the catalogue's root, so invalidate the catalogue by its own key. */
export const ENGINE_HEALTH_KEY = ['games', 'engine-health'] as const;
export const gameCommandKeys = {
  all: ['gameCommands'],
  // The id follows the root directly: `list('isles')` is `['gameCommands', 'isles']`. A further
  // kind of key under this root would need a segment that can't be mistaken for a game's id.
  list: (gameId: string) => ['gameCommands', gameId] as const,
} as const;
export const triggerMappingKeys = {
  // Its root differs from `all`, so marking the mappings stale leaves a share code as it is. To
  // refresh a code, invalidate this key itself.
  shareCode: (gameId: string) => ['mapping-share', gameId] as const,
  all: ['triggerMappings'],
  list: (gameId: string) => ['triggerMappings', gameId] as const,
} as const;
/** Each platform has gifts of its own; "all" is every platform together. */
export const giftKeys = {
  all: ['gifts'],
  // Without a platform the last segment is 'all', so `list()` and `list('all')` are one cache
  // entry: `['gifts', 'list', 'all']`. An empty string isn't replaced, since `??` tests for null
  // and undefined alone.
  list: (platform?: string) => ['gifts', 'list', platform ?? 'all'] as const,
} as const;

/**
 * Keys marked as mutation keys share a prefix with queries, but TanStack Query keeps mutations in
 * a cache of their own: invalidating `userAudio` refetches the list and doesn't touch a running
 * `addSound`.
 */
export const mediaKeys = {
  all: ['media'],
  banner: ['media', 'banner'],
  changelogs: ['media', 'changelogs'],
  userAudio: ['media', 'userAudio'],
  /** A mutation key. */
  addSound: ['media', 'userAudio', 'add'],
  bugReportCategories: ['media', 'bugReportCategories'],
  news: ['media', 'news'],
} as const;
export const ticketKeys = {
  all: ['tickets'],
  list: ['tickets', 'list'],
  unread: ['tickets', 'unread'],
  details: ['tickets', 'detail'],
  // Extends `details`, so that prefix reaches every open ticket at once, while this key reaches
  // one. The list and the unread count are siblings and have to be invalidated separately, or
  // together through `all`.
  detail: (ticketId: string) => ['tickets', 'detail', ticketId] as const,
  /** A mutation key. */
  write: (ticketId: string, kind: 'reply' | 'image') => ['tickets', 'write', ticketId, kind] as const,
  // Kept beside `details` rather than under it: refreshing a ticket's conversation doesn't ask for
  // its attachments' URLs again. Invalidating `all` does.
  attachmentUrl: (ticketId: string, attachmentId: string) =>
    ['tickets', 'attachment-url', ticketId, attachmentId] as const,
} as const;

export const soundboardKeys = {
  all: ['soundboard'],
  settings: ['soundboard', 'settings'],
  mappings: ['soundboard', 'mappings'],
} as const;
export const jumpscareKeys = {
  all: ['jumpscare'],
  settings: ['jumpscare', 'settings'],
  mappings: ['jumpscare', 'mappings'],
  displayMode: ['jumpscare', 'displayMode'],
} as const;
export const ttsKeys = {
  all: ['tts'],
  settings: ['tts', 'settings'],
  viewers: ['tts', 'viewers'],
  /** Filled by pushes only. */
  recentReads: ['tts', 'recent-reads'],
  // Keys are hashed as JSON, where undefined within an array becomes null. A missing voice
  // therefore has one entry of its own, apart from those of named voices.
  voiceLabel: (voiceId?: string) => ['tts', 'voice-label', voiceId] as const,
} as const;
export const soundOverlapKeys = { all: ['sound-overlap'], settings: ['sound-overlap', 'settings'] } as const;
export const webhookKeys = {
  all: ['webhookMapping'],
  settings: ['webhookMapping', 'settings'],
  mappings: ['webhookMapping', 'mappings'],
  profiles: ['webhookMapping', 'profiles'],
} as const;
export const bannerOverlayKeys = {
  all: ['bannerOverlay'],
  current: ['bannerOverlay', 'current'],
  // The order of the ids matters for prefixes: `['bannerOverlay', 'gameState', overlayId]` matches
  // one overlay in all its games, but no prefix matches one game across overlays.
  gameState: (overlayId: string, gameId: string) =>
    ['bannerOverlay', 'gameState', overlayId, gameId] as const,
  obsUrl: (overlayId: string) => ['bannerOverlay', 'obsUrl', overlayId] as const,
} as const;
/**
 * Prefixes are compared by whole segments, so this root matches neither 'bannerOverlay' nor
 * 'stream-overlays'. A change that concerns several of these families must invalidate each root.
 */
export const overlayKeys = { all: ['overlays'], list: ['overlays', 'list'] } as const;
export const streamOverlayKeys = {
  all: ['stream-overlays'],
  list: ['stream-overlays', 'list'],
  live: ['stream-overlays', 'live'],
} as const;
export const luckyKeys = {
  all: ['lucky'],
  widgets: ['lucky', 'widgets'],
  profiles: (kind: string) => ['lucky', 'profiles', kind] as const,
  // Each kind has its own entry; `['lucky', 'triggers']` is the prefix that reaches the triggers
  // of all kinds.
  triggers: (kind: string) => ['lucky', 'triggers', kind] as const,
  deleteTrigger: ['lucky', 'triggers', 'delete'],
  queue: (kind: string) => ['lucky', 'queue', kind] as const,
} as const;
export const muteWheelKeys = {
  all: ['mute-wheel'],
  record: ['mute-wheel', 'record'],
  state: ['mute-wheel', 'state'],
} as const;

export const liveKeys = {
  all: ['live'],
  status: ['live', 'status'],
  stats: ['live', 'stats'],
  twitchAuth: ['live', 'twitch-auth'],
  nicknameSettings: ['live', 'nickname-settings'],
  // Case is folded so that 'Ann' and 'ann' share one avatar. Null stays null and gives the key
  // `['live', 'avatar', null]`, which is distinct from that of any handle.
  avatar: (handle: string | null) => ['live', 'avatar', handle?.toLowerCase() ?? null] as const,
} as const;
/** What a game needs before gifts can reach it. */
export const setupKeys = {
  all: ['setup'],
  webhookStatus: (gameId: string) => ['setup', 'webhook', 'status', gameId] as const,
  /** The state of hosted games' windows; filled by pushes only. */
  internalGames: ['setup', 'internal-game'],
  // Extends `internalGames`, so one prefix finds the windows of all games.
  internalGameState: (gameId: string) => ['setup', 'internal-game', 'state', gameId] as const,
  smartAppControl: ['setup', 'smart-app-control'],
  // Though declared outside the `roblox` group, its key lies under `roblox.all`, so invalidating
  // that reads the heartbeat again too.
  robloxHeartbeat: (gameId: string) => ['setup', 'roblox', 'heartbeat', gameId] as const,
  roblox: {
    all: ['setup', 'roblox'],
    linkCode: (gameId: string) => ['setup', 'roblox', 'link-code', gameId] as const,
  },
  game: {
    all: ['setup', 'game'],
    status: (gameId: string) => ['setup', 'game', 'status', gameId] as const,
    // A sibling of `status`, so rereading a game's state doesn't look up the latest dependency
    // again; `game.all` covers both.
    depLatest: (gameId: string) => ['setup', 'game', 'dep-latest', gameId] as const,
    /** A mutation key. */
    change: (gameId: string, kind: string) => ['setup', 'game', 'change', gameId, kind] as const,
  },
  mod: {
    all: ['setup', 'mod'],
    injection: (gameId: string) => ['setup', 'mod', 'injection', gameId] as const,
    // Keyed by the URL and not by the game: games that share a source share the entry.
    sourceHash: (url: string) => ['setup', 'mod', 'source-hash', url] as const,
  },
  mc: {
    all: ['setup', 'mc'],
    serverState: (gameId: string) => ['setup', 'mc', 'server-state', gameId] as const,
    java: ['setup', 'mc', 'java'],
    defaultLocation: (gameId: string) => ['setup', 'mc', 'default-location', gameId] as const,
    setupPlan: (gameId: string) => ['setup', 'mc', 'setup-plan', gameId] as const,
    setupProgress: (gameId: string) => ['setup', 'mc', 'setup-progress', gameId] as const,
  },
  /** Outside the local servers' root, so invalidating those keeps the link. */
  mcRemote: {
    // 'mc-remote' is a different segment from 'mc', and prefixes don't match parts of a segment;
    // that is what separates the two roots.
    link: (gameId: string) => ['setup', 'mc-remote', 'link', gameId] as const,
    status: ['setup', 'mc-remote', 'status'],
  },
} as const;
export const keyboardKeys = { queueStatus: ['keyboard', 'queue-status'] } as const;
export const giftNoticeKeys = {
  all: ['gift-notices'],
  scope: (scope: string) => ['gift-notices', scope] as const,
} as const;
