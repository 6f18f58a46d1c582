import type { TriggerMapping } from '#shared/trigger-mapping.ts';

type RuleSeed = Partial<TriggerMapping> &
  Pick<TriggerMapping, 'trigger'> & { command?: string; params?: object };

const gift = (name: string, command: string, more: Partial<RuleSeed> = {}): RuleSeed => ({
  trigger: 'gift',
  giftId: `tiktok-${name}`,
  command,
  ...more,
});

const SKYWARD_ISLES: readonly RuleSeed[] = [
  gift('rose', 'spawn_gulls', { params: { amount: '1' } }),
  gift('tiktok', 'lightning'),
  gift('gg', 'spawn_sheep', { params: { amount: '3' }, recurrence: 3 }),
  gift('ice-cream-cone', 'slippery_ground', { params: { duration: '10' } }),
  gift('finger-heart', 'heal_player'),
  gift('perfume', 'fog', { params: { duration: '20' } }),
  gift('doughnut', 'drop_crate', { params: { amount: '1', contents: 'food' }, delayMs: 1000 }),
  gift('hand-hearts', 'tame_friend', { params: { name: '{nickname}' } }),
  gift('money-gun', 'spawn_golem', { params: { name: '{nickname}', size: 'huge' } }),
  gift('galaxy', 'low_gravity', { params: { duration: '30' }, delayMs: 2000 }),
  gift('lion', 'sink_home'),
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
];

const MOSS_AND_MIRE: readonly RuleSeed[] = [
  gift('rose', 'spawn_frogs', { params: { amount: '2' } }),
  gift('finger-heart', 'energy'),
  gift('galaxy', 'flood'),
];

const SHELVES_AND_SORCERY: readonly RuleSeed[] = [
  gift('rose', 'spawn_customer', { params: { name: '{nickname}', amount: '1' } }),
  gift('doughnut', 'frog_form'),
  gift('galaxy', 'dragon_visit'),
];

export const RULE_SEEDS: Readonly<Record<string, readonly RuleSeed[]>> = {
  'skyward-isles': SKYWARD_ISLES,
  'moss-and-mire': MOSS_AND_MIRE,
  'shelves-and-sorcery': SHELVES_AND_SORCERY,
};
