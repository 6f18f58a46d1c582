/*
 * Holds the seed of a farm game as one constant. Its commands are grouped by category, and each
 * group passes through inCategory, which turns the keys into codes and the rows into names,
 * descriptions and fields. The field helpers run while the module loads, so what is exported is
 * plain data.
 */
import type { GameSeed } from '../game.ts';
import { amount, choice, HARSH, inCategory, inUnit, seconds, viewerName } from '../game.ts';

/**
 * Codes have to differ across the whole list: a repeated key within one group is an error to the
 * compiler, but one in two groups would simply give two commands with the same code. The options'
 * values come from their labels, so 'Bog berry' is sent as 'bog_berry' and a new label also
 * changes the value. In give_coins the later overrides win, so the amount goes from 50 to 5000 in
 * steps of 50. The letter's text has an example but no default.
 */
export const mossAndMire: GameSeed = {
  slug: 'moss-and-mire',
  name: 'Moss & Mire',
  description: 'A quiet farm in the swamp, until the viewers find the frogs.',
  engine: 'unity',
  engineConfig: { port: 6090 },
  state: 'play',
  displayOrder: 30,
  ageInDays: 260,
  steamAppId: '2511870',
  modVersion: '1.9.0',
  hmacEnabled: true,
  commands: [
    ...inCategory('Swamp life', {
      spawn_frogs: [
        'Let the frogs out',
        'Frogs hop across the farm and eat what they like.',
        [amount(5, 60)],
      ],
      spawn_heron: ['Invite a heron', 'The heron chases the frogs, and the cat.', [viewerName]],
      spawn_mosquitoes: ['Cloud of mosquitoes', 'They follow the player until it rains.', [seconds(20, 120)]],
      spawn_toad_king: ['Wake the toad king', 'He wants a gift, or he stays.'],
      release_goats: ['Open the goat pen', 'Somebody has to catch them again.'],
    }),
    ...inCategory('Weather', {
      rain: ['Make it rain', 'Good for the crops, bad for the path.', [seconds(60, 300)]],
      flood: ['Flood the lower fields', 'The water takes a while to leave.', [], HARSH],
      mist: ['Evening mist', 'Lanterns help a little.', [seconds(45, 300)]],
      season: [
        'Change the season',
        'The fields change with it.',
        [choice('season', 'Season', ['Spring', 'Summer', 'Autumn', 'Winter'])],
      ],
    }),
    ...inCategory('Farm', {
      grow_crops: ['Grow all crops', 'Everything is ripe by the next morning.'],
      giant_pumpkin: ['Grow a giant pumpkin', 'It carries the name of a viewer.', [viewerName]],
      give_seeds: [
        'Hand over seeds',
        'A bag of seeds for the next field.',
        [amount(10, 99), choice('crop', 'Crop', ['Turnip', 'Barley', 'Bog berry', 'Moon melon'])],
      ],
      give_coins: [
        'Give coins',
        'Coins for the market in town.',
        [amount(50, 5000, { step: 50, minimum: 50, ...inUnit('coins') })],
      ],
      break_fence: ['Break a fence', 'Always the one by the goats.'],
      weeds: ['Plant weeds', 'They grow faster than anything else here.', [amount(8, 80)]],
    }),
    ...inCategory('Farmer', {
      sleepy: ['Make the farmer sleepy', 'A short nap, wherever the farmer stands.'],
      heavy_boots: ['Heavy boots', 'Every step takes twice as long.', [seconds(20, 120)]],
      new_hat: [
        'Put on a new hat',
        'The viewers choose.',
        [choice('hat', 'Hat', ['Straw', 'Top hat', 'Frog', 'Mushroom', 'Bucket'])],
      ],
      energy: ['Fill up the energy', 'Enough for another day of work.'],
      letter: [
        'Send a letter',
        'It lies in the mailbox in the morning.',
        [viewerName, { name: 'text', label: 'Text', type: 'text', exampleValue: 'Greetings from the chat' }],
      ],
    }),
  ],
};
