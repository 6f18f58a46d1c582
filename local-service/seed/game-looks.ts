import type { Look } from '../art/pictures.ts';

/** Colours and motif of each game's art; games that aren't here get theirs from their name. */
export const GAME_LOOKS: Readonly<Record<string, Look>> = {
  'skyward-isles': { hue: 222, turn: 32, motif: 'islands' },
  'moss-and-mire': { hue: 152, turn: 12, motif: 'hills' },
  'shelves-and-sorcery': { hue: 288, turn: 26, motif: 'towers' },
  'rust-harbor': { hue: 26, turn: -10, motif: 'waves' },
  'polar-run': { hue: 200, turn: 14, motif: 'hills' },
  'infinite-pizza': { hue: 38, turn: -18, motif: 'rings' },
  'coral-drift': { hue: 344, turn: -24, motif: 'waves' },
  'web-over-the-city': { hue: 354, turn: -48, motif: 'towers' },
  'call-of-duty-black-ops-3-zombies': { hue: 84, turn: 30, motif: 'rings' },
  'night-freight': { hue: 220, turn: 6, motif: 'hills' },
  'fjord-patrol': { hue: 188, turn: 18, motif: 'waves' },
  'lantern-keep': { hue: 42, turn: -16, motif: 'orb' },
  'ember-station': { hue: 14, turn: -16, motif: 'hills' },
  'gta-v-legacy': { hue: 168, turn: 40, motif: 'towers' },
  'gta-v-enhanced': { hue: 312, turn: -38, motif: 'towers' },
  'gta-san-andreas-definitive': { hue: 30, turn: -34, motif: 'towers' },
  'gta-san-andreas-native': { hue: 46, turn: -28, motif: 'hills' },
  blockfolk: { hue: 48, turn: -6, motif: 'blocks' },
  'block-party': { hue: 300, turn: 34, motif: 'blocks' },
  'tower-of-obstacles': { hue: 210, turn: 54, motif: 'blocks' },
  'marble-machine': { hue: 190, turn: 30, motif: 'orb' },
  'pocket-rally': { hue: 4, turn: 20, motif: 'rings' },
  'orchard-panic': { hue: 96, turn: 28, motif: 'orb' },
  'tide-and-tile': { hue: 178, turn: 24, motif: 'waves' },
};
