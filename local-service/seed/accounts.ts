/*
 * Builds the accounts that the service starts with, and the one for somebody who signs up. All of
 * them begin with the same bare account and then overwrite single fields, so the order of the
 * spreads decides what counts. The full account joins rules, sounds, scares and webhooks from the
 * neighbouring seeds, and its gift notices refer to those by id. Times come from the now that is
 * passed in, apart from a few fixed dates.
 */
import { randomUUID } from 'node:crypto';
import type { ClassicOverlay } from '#shared/rules/classic-overlays.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import type { StoredAccount } from '../accounts.ts';
import { hashPassword } from '../accounts.ts';
import type { StoredGiftNotice } from '../records.ts';
import { noRecords } from '../records.ts';
import { completeWebhook } from '../rules.ts';
import { seededBanner } from './banner.ts';
import { GAME_SEEDS } from './games/index.ts';
import { unownedGames } from './games/unowned-games.ts';
import { seededLucky } from './lucky.ts';
import { markets } from './markets.ts';
import { seededMuteWheel, seededOverlays } from './overlays.ts';
import { bindingRule, seededRules } from './rules.ts';
import { seededScares, seededSoundboard, seededUploads } from './sounds.ts';
import { seededTickets } from './tickets.ts';

/**
 * Shared by all seeded accounts, which is why seededAccounts hashes it only once.
 */
const PASSWORD = 'practice-stream';

/** The log-in that a new streamer is given. */
export const SEEDED_LOGIN = { email: 'mira@example.com', password: PASSWORD };
/** Nothing done yet: no handle, no country, no games, and documents to accept. */
export const FRESH_LOGIN = { email: 'fresh@example.com', password: PASSWORD };
/**
 * The account behind this log-in has no emailVerifiedAt, so the step of verifying the address can
 * be tried.
 */
export const UNVERIFIED_LOGIN = { email: 'unverified@example.com', password: PASSWORD };

/** Whoever has this code may copy a set of rules. */
export const SEEDED_SHARE_CODE = 'TAVH-2345';
/** Key chords for Pocket Rally, with Win+R and Alt+F4 among them. */
export const KEYBOARD_SHARE_CODE = 'KEYS-2345';

/**
 * Gift name to the keys pressed together; seededAccounts makes one Pocket Rally rule of each
 * entry.
 */
const SHARED_CHORDS = { Rose: ['meta', 'r'], Doughnut: ['alt', 'f4'], GG: ['space'] };

/**
 * The bare account accepts exactly these versions. The fresh one keeps the documents but has
 * accepted set to null.
 */
const LEGAL = [
  { id: 'terms', version: '2026-01' },
  { id: 'privacy', version: '2025-11' },
] as const;

/**
 * The common starting point: a verified user with the gift setup still to do and all documents
 * accepted. The password is stored as it comes, and seededAccounts passes a hash. noRecords() is
 * spread first, so that the fields below it win.
 */
function account(id: string, email: string, password: string, now: number): StoredAccount {
  return {
    ...noRecords(),
    password,
    user: { id, email, emailVerifiedAt: new Date(now).toISOString(), role: 'user', roles: ['user'] },
    liveIdentities: [],
    giftSettings: { enabled: true, needsSetup: true, availableMarkets: markets(), catalogVersion: '7' },
    giftCatalogChanges: null,
    legal: LEGAL.map((document) => ({ ...document, accepted: document.version })),
  };
}

/** Somebody who just signed up finds a few things to try. */
export function newAccount(email: string, password: string, now: number): StoredAccount {
  const id = `user-${randomUUID()}`;
  // Makes a handle of what stands before the @: "jo+live" becomes "jo_live", and "j" is filled up
  // to "j_". The result has 2 to 24 characters.
  const handle = email
    .replace(/@.*/, '')
    .replace(/[^A-Za-z0-9_.]/g, '_')
    .slice(0, 24)
    .padEnd(2, '_');
  // Up to three rules are taken for each of these games, so a new account starts with nine at
  // most.
  const slugs = ['skyward-isles', 'pocket-rally', 'orchard-panic'];
  return {
    ...account(id, email, password, now),
    liveIdentities: [{ platform: 'tiktok', handle }],
    userGames: slugs.map((slug) => ({ gameId: `game-${slug}` })),
    mappings: slugs.flatMap((slug) => seededRules(slug, 'new').slice(0, 3)),
    audio: seededUploads(now).slice(0, 3),
  };
}

/**
 * The index gives the elements their ids and layers: the like goal is classic-1-1 on layer 0, the
 * follower alert classic-1-2 on layer 1. Where an element has a config, it is a JSON string and
 * not an object.
 */
const CLASSIC_OVERLAY: ClassicOverlay = {
  id: 'classic-1',
  name: 'Old like bar',
  elements: [
    { type: 'like_goal', x: 40, y: 40, durationMs: 0, config: JSON.stringify({ baseTarget: 2000 }) },
    { type: 'follower_alert', x: 40, y: 160, durationMs: 5000, config: null },
  ].map((element, index) => ({
    ...element,
    id: `classic-1-${index + 1}`,
    overlayId: 'classic-1',
    createdAt: '2025-03-01T12:00:00.000Z',
    scale: 1,
    zIndex: index,
  })),
};

/**
 * The order matters: fullAccount numbers the ids by position, and the gift notice for webhook-3
 * means the third row, Kitchen light. New rows belong at the end. The party rows need the profile
 * id that fullAccount stores.
 */
const WEBHOOKS: readonly (Partial<WebhookMapping> & Pick<WebhookMapping, 'trigger' | 'url'>)[] = [
  {
    trigger: 'gift',
    name: 'Lamp turns red',
    url: 'http://127.0.0.1:7420/lamp?from={nickname}',
    method: 'GET',
  },
  { trigger: 'follower', name: null, url: 'http://127.0.0.1:7420/welcome', audioUploadId: 'sound-bell' },
  {
    trigger: 'gift',
    giftId: 'tiktok-potato-in-paris',
    name: 'Kitchen light',
    url: 'http://127.0.0.1:7420/kitchen',
  },
  {
    trigger: 'chat_command',
    chatCommand: '!disco',
    name: 'Disco',
    url: 'http://127.0.0.1:7420/disco',
    profileId: 'profile-party',
    cooldownMs: 60_000,
  },
  { trigger: 'share', url: 'http://127.0.0.1:7420/thanks', profileId: 'profile-party', enabled: false },
];

/** One change of the gift catalogue, and the rules that it paused on every page. */
function giftNotices(
  mappings: StoredAccount['mappings'],
  scares: StoredAccount['scares'],
): StoredGiftNotice[] {
  // Gives a list of one item, or an empty one when no rule was found, so that a notice never names
  // a missing rule. The picture's path comes from the name: "Cheering Crab" leads to
  // tiktok-cheering-crab.svg.
  const paused = (
    mappingId: string | undefined,
    name: string,
    coinValue: number,
    reason: 'campaign_ended' | 'removed',
  ) =>
    mappingId
      ? [
          {
            mappingId,
            name,
            coinValue,
            reason,
            imageUrl: `/art/gift/tiktok-${name.toLowerCase().replace(/ /g, '-')}.svg`,
          },
        ]
      : [];
  // The first rule that waits for this gift, or undefined if there is none.
  const idOf = (rules: readonly { id: string; giftId?: string | null }[], giftId: string) =>
    rules.find((rule) => rule.giftId === giftId)?.id;
  // The same run as in giftCatalogChanges of the full account; the two have to be changed
  // together.
  const runId = 'run-7';
  return [
    {
      scope: 'game:game-skyward-isles',
      runId,
      items: paused(idOf(mappings, 'tiktok-cheering-crab'), 'Cheering Crab', 199, 'removed'),
    },
    { scope: 'soundboard', runId, items: paused('soundboard-6', 'Rosa', 10, 'campaign_ended') },
    {
      scope: 'jumpscare',
      runId,
      items: paused(idOf(scares, 'tiktok-bubble-gum'), 'Bubble Gum', 99, 'campaign_ended'),
    },
    { scope: 'webhooks', runId, items: paused('webhook-3', 'Potato in Paris', 88, 'removed') },
  ];
}

function fullAccount(password: string, now: number): StoredAccount {
  // Games in a locked state and games that nobody is meant to own yet get neither rules nor a
  // place in the library.
  const playable = GAME_SEEDS.filter(
    (game) => !game.state?.startsWith('locked:') && !unownedGames.includes(game),
  );
  const slugs = playable.map(({ slug }) => slug);
  const mappings = slugs.flatMap((slug) => seededRules(slug, 'rule'));
  const scares = seededScares();
  // Kept in a variable because the gift settings and the tickets below build on its values.
  const base = account('user-mira', SEEDED_LOGIN.email, password, now);
  // The gift's id and picture both follow from its name, in the same way as in giftNotices: "Night
  // Market" becomes tiktok-night-market.
  const change = (name: string, coinValue: number) => ({
    platformGiftId: '5600',
    logicalGiftId: `tiktok-${name.toLowerCase().replace(/ /g, '-')}`,
    name,
    imageUrl: `/art/gift/tiktok-${name.toLowerCase().replace(/ /g, '-')}.svg`,
    coinValue,
  });
  // Settings hold the text 'true', not a boolean. Only scares with a mediaUrl add a picture. For
  // webhooks the spread comes after enabled: true, so a row can switch itself off, while the id
  // comes last and can't be replaced by a row.
  return {
    ...base,
    liveIdentities: [
      { platform: 'tiktok', handle: 'mira.plays' },
      { platform: 'twitch', handle: 'miraplays' },
    ],
    giftSettings: { ...base.giftSettings, needsSetup: false, marketCode: 'US' },
    giftCatalogChanges: {
      runId: 'run-7',
      added: [change('Night Market', 499), change('Northern Lights', 1000)],
      removed: [change('Rosa', 10), change('Potato in Paris', 88), change('Cheering Crab', 199)],
    },
    giftNotices: giftNotices(mappings, scares),
    settings: {
      'tts-settings': {
        enabled: 'true',
        allowed_users: 'followers',
        allow_moderators: 'true',
        blocked_words: 'spoiler\nsecret ending\nfree coins',
      },
      'webhook-settings': { enabled: 'true' },
      'overlay-settings': { enabled: 'true', follower_alert_enabled: 'true' },
    },
    // Ember Station was added before it went down for maintenance.
    userGames: [...slugs, 'ember-station'].map((slug) => ({ gameId: `game-${slug}` })),
    mappings,
    audio: seededUploads(now),
    sounds: seededSoundboard(),
    scares,
    pictures: scares.flatMap(({ mediaUrl }) =>
      mediaUrl ? [{ path: mediaUrl, uploadedAt: new Date(now).toISOString(), forScares: true }] : [],
    ),
    voiceOverrides: [
      { id: 'voice-1', tiktokUsername: 'noorlicht', voice: null, enabled: true },
      { id: 'voice-2', tiktokUsername: 'tavi', voice: 'en_uk_001', enabled: true },
      { id: 'voice-3', tiktokUsername: 'juno_k', voice: null, enabled: false },
    ],
    banner: seededBanner(),
    classicOverlays: [CLASSIC_OVERLAY],
    lucky: seededLucky(),
    streamOverlays: seededOverlays(),
    muteWheel: seededMuteWheel(),
    tickets: seededTickets(base.user.id, now),
    webhookProfiles: [{ id: 'profile-party', name: 'Party' }],
    webhooks: WEBHOOKS.map((webhook, index) =>
      completeWebhook({ platform: 'tiktok', enabled: true, ...webhook, id: `webhook-${index + 1}` }),
    ),
  };
}

/**
 * Asynchronous only for the hashing. The accounts differ in what they are good for: one full, one
 * fresh, one unverified, and one whose rules others can copy by code.
 */
export async function seededAccounts(now: number): Promise<StoredAccount[]> {
  const password = await hashPassword(PASSWORD);
  const fresh = account('user-fresh', FRESH_LOGIN.email, password, now);
  const unverified = account('user-unverified', UNVERIFIED_LOGIN.email, password, now);
  // Owner of both share codes. Its rules cover the two shared games, and the ids of the chord
  // rules are made from their keys, as in tavi-pocket-rally-meta-r.
  const tavi = account('user-tavi', 'tavi@example.com', password, now);
  return [
    fullAccount(password, now),
    {
      ...fresh,
      legal: fresh.legal.map((document) => ({ ...document, accepted: null })),
      flags: { 'gifts.removal-notice-on-open': false },
    },
    { ...unverified, user: { ...unverified.user, emailVerifiedAt: undefined } },
    {
      ...tavi,
      liveIdentities: [{ platform: 'tiktok', handle: 'tavi' }],
      mappings: [
        ...seededRules('skyward-isles', 'tavi'),
        ...Object.entries(SHARED_CHORDS).map(([gift, keys]) => ({
          ...bindingRule({ trigger: 'gift', gift, keys, holdMs: 100 }, 'tiktok'),
          id: `tavi-pocket-rally-${keys.join('-')}`,
          gameId: 'game-pocket-rally',
        })),
      ],
      shares: [
        { gameId: 'game-skyward-isles', code: SEEDED_SHARE_CODE },
        { gameId: 'game-pocket-rally', code: KEYBOARD_SHARE_CODE },
      ],
    },
  ];
}
