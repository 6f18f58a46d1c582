import type { JumpscareMapping, SoundboardMapping } from '#shared/rules/effects.ts';
import { SOUNDS, soundSize } from '../art/sounds.ts';
import type { StoredUpload } from '../records.ts';
import { completeScare, completeSound } from '../rules.ts';

const idOf = (name: string) => `sound-${name.toLowerCase().replace(/ /g, '-')}`;
const days = (now: number, ago: number) => new Date(now - ago * 86_400_000).toISOString();

export const seededUploads = (now: number): StoredUpload[] =>
  Object.keys(SOUNDS).map((name, index) => ({
    id: idOf(name),
    path: `/art/sound/${encodeURIComponent(name)}.wav`,
    originalName: `${name}.wav`,
    sizeBytes: soundSize(name),
    createdAt: days(now, 60 - index * 4),
  }));

type SoundSeed = Partial<SoundboardMapping> & Pick<SoundboardMapping, 'trigger'>;

/** Every trigger and every price band; "Applause" stays unused. */
const SOUNDBOARD: readonly (readonly [sound: string, rule: SoundSeed])[] = [
  ['Pop', { trigger: 'gift_value', minCoins: 1, maxCoins: 99, volume: 0.5 }],
  ['Coin', { trigger: 'gift_value', minCoins: 100, maxCoins: 499, volume: 0.6 }],
  ['Level up', { trigger: 'gift_value', minCoins: 500, maxCoins: 999 }],
  ['Air horn', { trigger: 'gift_value', minCoins: 1000, maxCoins: 4999 }],
  ['Thunder', { trigger: 'gift_value', minCoins: 5000, maxCoins: null }],
  ['Quack', { trigger: 'gift', giftId: 'tiktok-gg', cooldownMs: 5000 }],
  ['Bell', { trigger: 'follower' }],
  ['Whoosh', { trigger: 'share', enabled: false }],
  ['Drum roll', { trigger: 'like', likesRequired: 100 }],
  ['Sad trombone', { trigger: 'chat_command', chatCommand: '!fail', cooldownMs: 30_000 }],
  ['Door bell', { trigger: 'follower', platform: 'twitch' }],
];

export const seededSoundboard = (): SoundboardMapping[] =>
  SOUNDBOARD.map(([name, rule], index) =>
    completeSound({
      platform: 'tiktok',
      enabled: true,
      ...rule,
      id: `soundboard-${index + 1}`,
      audioUploadId: idOf(name),
    }),
  );

const SCARES: readonly (Partial<JumpscareMapping> & Pick<JumpscareMapping, 'trigger'>)[] = [
  {
    trigger: 'gift',
    giftId: 'tiktok-galaxy',
    mediaUrl: '/art/scare/attic.png',
    audioUploadId: idOf('Thunder'),
  },
  { trigger: 'chat_command', chatCommand: '!boo', mediaUrl: '/art/scare/cellar.png', cooldownMs: 60_000 },
  { trigger: 'gift', giftId: 'tiktok-bubble-gum', audioUploadId: idOf('Air horn') },
  { trigger: 'like', likesRequired: 500, mediaUrl: '/art/scare/window.png', mediaSize: 150, enabled: false },
];

export const seededScares = (): JumpscareMapping[] =>
  SCARES.map((scare, index) =>
    completeScare({
      platform: 'tiktok',
      enabled: true,
      ...scare,
      mediaType: 'image',
      id: `scare-${index + 1}`,
    }),
  );
