import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { completeMapping } from '../rules.ts';
import type { CommandSeed, GameSeed, KeyBinding } from './game.ts';
import { GAME_SEEDS } from './games/index.ts';

type RuleSeed = Partial<TriggerMapping> &
  Pick<TriggerMapping, 'trigger'> & {
    command?: string;
    params?: Record<string, string>;
    /** More commands, of which one is drawn each time. */
    orAny?: readonly string[];
  };

const gift = (name: string, command: string, more: Partial<RuleSeed> = {}): RuleSeed => ({
  trigger: 'gift',
  giftId: `tiktok-${name}`,
  command,
  ...more,
});

const SKYWARD_ISLES: readonly RuleSeed[] = [
  gift('rose', 'spawn_gulls', { params: { amount: '1' }, audioUploadId: 'sound-pop', volume: 0.6 }),
  gift('tiktok', 'lightning'),
  gift('gg', 'spawn_sheep', { params: { amount: '3' }, recurrence: 3 }),
  gift('ice-cream-cone', 'slippery_ground', { params: { duration: '10' } }),
  gift('finger-heart', 'heal_player', { audioUploadId: 'sound-coin', repeatSoundOnCombo: true }),
  gift('perfume', 'fog', { params: { duration: '20' } }),
  gift('doughnut', 'drop_crate', { params: { amount: '1', contents: 'food' }, delayMs: 1000 }),
  gift('confetti', 'tame_friend', { orAny: ['fair_wind', 'spawn_sheep', 'heal_player', 'give_glider'] }),
  gift('hand-hearts', 'tame_friend', { params: { name: '{nickname}' } }),
  gift('money-gun', 'spawn_golem', {
    params: { name: '{nickname}', size: 'huge' },
    audioUploadId: 'sound-thunder',
  }),
  gift('galaxy', 'low_gravity', { params: { duration: '30' }, delayMs: 2000 }),
  gift('lion', 'sink_home'),
  gift('cheering-crab', 'spawn_whale'),
  gift('corgi', 'tilt_island', { enabled: false }),
  // Any gift, beside the rule that it may have of its own.
  { trigger: 'gift', giftId: null, command: 'fair_wind', params: { duration: '5' } },
  { trigger: 'follower', command: 'give_glider', params: { name: '{nickname}' } },
  {
    trigger: 'share',
    command: 'drop_crate',
    params: { amount: '1', contents: 'tools' },
    userCooldownMs: 60_000,
  },
  { trigger: 'like', likesRequired: 50, command: 'push_off', params: { strength: 'light' } },
  { trigger: 'chat_command', chatCommand: '!storm', command: 'storm', cooldownMs: 30_000 },
  { trigger: 'chat_command', chatCommand: '!whale', command: 'spawn_whale', subscribersOnly: true },
  {
    platform: 'twitch',
    trigger: 'gift',
    giftId: 'twitch:cheer:t2',
    command: 'spawn_gulls',
    params: { amount: '10' },
  },
  { platform: 'twitch', trigger: 'subscribe', command: 'tame_friend', params: { name: '{nickname}' } },
  { platform: 'twitch', trigger: 'share', command: 'spawn_whale' },
  { platform: 'youtube', trigger: 'gift', giftId: 'yt:gift:rocket', command: 'low_gravity' },
  { platform: 'youtube', trigger: 'subscribe', command: 'heal_player' },
  { platform: 'kick', trigger: 'gift', giftId: 'kick:gift:hype', command: 'lightning' },
  { platform: 'kick', trigger: 'follower', command: 'fair_wind' },
];

const COMMON_GIFTS = ['rose', 'finger-heart', 'doughnut', 'galaxy'];

/** Games without rules of their own get some for their first commands. */
function plainRules({ commands }: GameSeed): RuleSeed[] {
  const [first, second, third, fourth, fifth, sixth] = commands
    .filter(({ enabled, streamerSensitive }) => enabled !== false && !streamerSensitive)
    .map(({ code }: CommandSeed) => code);
  const gifts = [first, second, third, fourth].flatMap((code, index) =>
    code ? [gift(COMMON_GIFTS[index] ?? 'rose', code)] : [],
  );
  return [
    ...gifts,
    ...(fifth ? [{ trigger: 'follower', command: fifth } as const] : []),
    ...(sixth
      ? [{ trigger: 'chat_command', chatCommand: '!go', command: sixth, cooldownMs: 10_000 } as const]
      : []),
  ];
}

const giftIdOf = (name: string) => `tiktok-${name.toLowerCase().replace(/[^a-z0-9]+/g, '-')}`;

/** The rule of one default key binding. Other platforms have no such gifts: there any gift will do. */
export const bindingRule = (
  { keys, holdMs, trigger, chatCommand, gift: name }: KeyBinding,
  platform: LivePlatform,
): Omit<TriggerMapping, 'id' | 'gameId'> => ({
  trigger,
  chatCommand,
  platform,
  enabled: true,
  giftId: name && platform === 'tiktok' ? giftIdOf(name) : null,
  keyboardKeys: JSON.stringify(keys),
  keyboardDurationMs: holdMs,
});

function seedsOf(game: GameSeed): readonly Omit<TriggerMapping, 'id' | 'gameId'>[] {
  if (game.keyBindings) return game.keyBindings.map((binding) => bindingRule(binding, 'tiktok'));
  const rules = game.slug === 'skyward-isles' ? SKYWARD_ISLES : plainRules(game);
  return rules.map(({ command, params, orAny, ...rule }) => {
    const commandParams = params ? JSON.stringify(params) : null;
    const events =
      orAny &&
      [command, ...orAny].map((code) => ({
        commandId: `${game.slug}.${code}`,
        commandParams: null,
        weight: 10,
      }));
    return {
      enabled: true,
      platform: 'tiktok',
      ...rule,
      commandId: command && `${game.slug}.${command}`,
      commandParams,
      eventPool: events ? { pick: 1, weighted: false, events } : null,
    };
  });
}

/** The rules with which a game is set up, the most important ones first. */
export function seededRules(slug: string, owner: string): TriggerMapping[] {
  const game = GAME_SEEDS.find((seed) => seed.slug === slug);
  return (game ? seedsOf(game) : []).map((rule, index) =>
    completeMapping({ ...rule, id: `${owner}-${slug}-${index + 1}`.slice(0, 64), gameId: `game-${slug}` }),
  );
}
