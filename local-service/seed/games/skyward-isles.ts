/*
 * Holds the seed of an island game as one constant, with its commands in five categories from help
 * to reset. inCategory turns each record of rows into command seeds and joins in the category's
 * name. Most fields come from the shared helpers, so their defaults and limits are set by the
 * numbers in each row.
 */
import type { GameSeed } from '../game.ts';
import { amount, choice, HARSH, inCategory, seconds, viewerName } from '../game.ts';

/**
 * In seconds and amount the first number is the default and the second the maximum, with a minimum
 * of 1: the storm lasts 30 seconds unless somebody picks another value up to 300. A choice starts
 * with its first label, so drop_crate sends 'food' by default, and 'Building parts' is sent as
 * 'building_parts'. Putting another label first therefore changes the default. The golem's size
 * adds a segmented control through the last argument of choice. A row without fields but with
 * HARSH, such as sink_home, needs the empty list in between, because the entries of a row are told
 * apart by position. That empty list doesn't reach the seed: inCategory leaves fields out when
 * there are none.
 */
export const skywardIsles: GameSeed = {
  slug: 'skyward-isles',
  name: 'Skyward Isles',
  description: 'Build a home on floating islands while your viewers decide about the weather.',
  engine: 'unity',
  engineConfig: { port: 6090 },
  state: 'play',
  displayOrder: 10,
  hasCommandArt: true,
  ageInDays: 420,
  steamAppId: '2901440',
  modVersion: '2.4.1',
  hmacEnabled: true,
  commands: [
    ...inCategory('Help', {
      drop_crate: [
        'Drop a supply crate',
        'A crate with useful things lands beside the player.',
        [amount(1, 20), choice('contents', 'Contents', ['Food', 'Tools', 'Building parts'])],
      ],
      heal_player: ['Heal the player', 'Fills up the health bar.'],
      give_glider: ['Hand over a glider', 'A glider for one flight.', [viewerName]],
      repair_bridges: ['Repair all bridges', 'Every broken bridge is whole again.'],
      fair_wind: ['Fair wind', 'The player runs and glides faster.', [seconds(20, 120)]],
    }),
    ...inCategory('Creatures', {
      spawn_gulls: ['Send angry gulls', 'A flock of gulls that is after the lunch.', [amount(3, 50)]],
      spawn_golem: [
        'Wake a cloud golem',
        'A slow golem that throws clouds and carries the name of a viewer.',
        [viewerName, choice('size', 'Size', ['Small', 'Medium', 'Huge'], { ui: { control: 'segmented' } })],
      ],
      spawn_sheep: ['Rain of sheep', 'Sheep fall from the sky and land softly.', [amount(5, 100)]],
      spawn_whale: ['Call the sky whale', 'The whale swims by and shakes the island.'],
      tame_friend: ['Send a small friend', 'A fox that follows the player and finds things.', [viewerName]],
    }),
    ...inCategory('Weather', {
      storm: ['Start a storm', 'Rain, thunder and a wind that pushes everybody about.', [seconds(30, 300)]],
      fog: ['Roll in fog', 'Nobody sees further than ten steps.', [seconds(30, 300)]],
      lightning: ['Strike with lightning', 'Lightning hits close to the player.', [amount(1, 30)]],
      set_time: [
        'Change the time of day',
        'The sun moves at once.',
        [choice('time', 'Time', ['Dawn', 'Noon', 'Dusk', 'Midnight'])],
      ],
    }),
    ...inCategory('Tricks', {
      low_gravity: ['Low gravity', 'Jumps become very high and landings very far away.', [seconds(15, 120)]],
      swap_hands: ['Swap the controls', 'Left is right for a while.', [seconds(10, 60)]],
      slippery_ground: ['Slippery ground', 'The whole island turns to ice.', [seconds(20, 120)]],
      drop_item: ['Drop what is in hand', 'The player lets go of the tool.'],
      push_off: [
        'Push the player',
        'A strong gust from behind. Mind the edge.',
        [choice('strength', 'Strength', ['Light', 'Strong', 'Wild'])],
      ],
      tilt_island: ['Tilt the island', "Everything that isn't nailed down slides away.", [], HARSH],
    }),
    ...inCategory('Reset', {
      clear_creatures: ['Send all creatures home', 'Every creature that viewers sent leaves.'],
      sink_home: ['Sink the home island', 'The home island and all that stands on it is lost.', [], HARSH],
    }),
  ],
};
