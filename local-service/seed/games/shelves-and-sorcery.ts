/*
 * Holds the seed of a shop game as one constant: its store and loader settings, followed by
 * commands in five categories. Each category is a record of rows that inCategory flattens into the
 * command list, with the record's key as the command's code. The rows take their fields from the
 * shared helpers, and some change what a helper returns.
 */
import type { GameSeed } from '../game.ts';
import { amount, choice, HARSH, inCategory, inUnit, seconds, viewerName } from '../game.ts';

/**
 * The tax command reuses amount(10, 50) but writes name, label and ui after the spread, so the
 * field is sent as 'percent', runs from 1 to 50 and starts at '10'. Its new ui replaces the old
 * one as a whole, which is why it repeats a suffix. In give_gold, minimum and step are both 100,
 * so the values are 100, 200 and so on up to 10,000. Fields keep the order of their list, as with
 * name before amount in spawn_customer. Of the two resets only day_over carries HARSH.
 */
export const shelvesAndSorcery: GameSeed = {
  slug: 'shelves-and-sorcery',
  name: 'Shelves and Sorcery',
  description: 'Run a shop for wizards. The customers come from your chat.',
  engine: 'unity',
  engineConfig: {
    engine: 'unity',
    port: 6094,
    loader: { kind: 'tfp-native', modFolder: 'Mods/Kelvori', marker: 'ModInfo.xml' },
    exeName: 'ShelvesAndSorcery.exe',
    antiCheat: null,
  },
  state: 'play',
  displayOrder: 40,
  ageInDays: 190,
  steamAppId: '2733510',
  modVersion: '1.2.3',
  hmacEnabled: true,
  commands: [
    ...inCategory('Customers', {
      spawn_customer: [
        'Send a customer',
        'A customer with the name of a viewer and a long list.',
        [viewerName, amount(1, 10)],
      ],
      spawn_thief: ['Send a thief', 'Quick fingers, quicker feet.', [viewerName]],
      spawn_inspector: ['Send the inspector', 'He looks under every shelf.'],
      rush_hour: ['Rush hour', 'Everybody comes at once.', [seconds(60, 300)]],
      generous_guests: ['Generous guests', 'Customers pay double for a while.', [seconds(60, 300)]],
    }),
    ...inCategory('Shop', {
      mix_shelves: ['Mix up the shelves', 'Potions between the cauldrons, brooms between the books.'],
      restock: [
        'Fill the shelves',
        'A free delivery.',
        [choice('goods', 'Goods', ['Potions', 'Books', 'Brooms', 'Cauldrons'])],
      ],
      lights_out: ['Lights out', 'Only the wands still glow.', [seconds(20, 120)]],
      dirty_floor: ['Dirty floor', 'Somebody walked in with muddy boots.', [amount(5, 40)]],
      broken_till: ['Jam the till', 'Count by hand until it opens again.', [seconds(30, 120)]],
    }),
    ...inCategory('Money', {
      give_gold: [
        'Give gold',
        'Gold in the till.',
        [amount(100, 10_000, { step: 100, minimum: 100, ...inUnit('gold') })],
      ],
      tax: [
        'Collect a tax',
        'The guild takes its part.',
        [{ ...amount(10, 50), name: 'percent', label: 'Part', ui: { control: 'slider', suffix: '%' } }],
      ],
      price_drop: ['Drop all prices', 'Everything costs half for a while.', [seconds(60, 300)]],
    }),
    ...inCategory('Sorcery', {
      flying_books: ['Flying books', 'They want to be read, loudly.', [amount(6, 60)]],
      frog_form: ['Turn the keeper into a frog', 'Selling still works, somehow.', [seconds(15, 60)]],
      tiny_keeper: ['Shrink the keeper', 'The top shelf is far away now.', [seconds(15, 60)]],
      helping_ghost: [
        'Call a helping ghost',
        'It sorts the shelves and hums.',
        [viewerName, seconds(60, 300)],
      ],
      dragon_visit: ['Let the dragon visit', 'It is polite, but large.'],
    }),
    ...inCategory('Reset', {
      day_over: ['Close the shop early', 'The day ends at once.', [], HARSH],
      clear_shop: ['Send everybody home', 'All customers leave.'],
    }),
  ],
};
