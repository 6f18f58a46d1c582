/*
 * Builds a game with 300 commands, most of them generated by crossing lists of toppings and guests
 * with verbs. The rows helper makes a record of codes and texts for each verb, inCategory turns
 * such records into command seeds, and a last pass over the joined list blanks one command's texts
 * and switches another off. The oven commands are written by hand and show the different kinds of
 * fields.
 */
import type { CommandField, GameSeed } from '../game.ts';
import { amount, choice, HARSH, inCategory, inUnit, seconds, viewerName } from '../game.ts';

/**
 * The text wraps over several lines, so a name after a line break starts with white space until
 * trim removes it. Without that, 'Spinach' would get a leading underscore in its code. The 36
 * names are used by five verbs, so one more topping means five more commands.
 */
const TOPPINGS =
  `Mushrooms, Olives, Ham, Pineapple, Peppers, Onions, Corn, Salami, Artichokes, Capers, Anchovies,
  Spinach, Rocket, Feta, Mozzarella, Gorgonzola, Tuna, Shrimps, Egg, Broccoli, Aubergine, Courgette, Tomatoes,
  Basil, Garlic, Chilli, Jalapeños, Bacon, Meatballs, Potatoes, Pumpkin, Figs, Walnuts, Honey, Pears, Truffles`
    .split(',')
    .map((name) => name.trim());

/**
 * Split in the same way. These 25 names are used by four verbs, which makes 100 commands.
 */
const GUESTS =
  `Grandmother, Football team, Food critic, Mayor, Poet, Plumber, Astronaut, Wedding party, Bus driver,
  School class, Detective, Choir, Twins, Pirate, Ghost, Postman, Gardener, Night nurse, Magician, Old friend,
  Cyclist, Judge, Sailor, Rival cook, Landlord`
    .split(',')
    .map((name) => name.trim());

/**
 * NFD splits an accented letter into its base letter and a mark, so the base letter survives the
 * replacement and only the mark turns into an underscore: 'Jalapeños' becomes 'jalapen_os'. A
 * space does the same, as in 'football_team'. A changed rule here changes the codes of all
 * generated commands.
 */
const code = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[^a-z0-9]+/g, '_');

/**
 * The verb keeps the codes of different categories apart: 'Garlic' gives add_garlic, flood_garlic,
 * remove_garlic, rain_garlic and chop_garlic. Within one call the names must differ after code has
 * run, because Object.fromEntries keeps only the last entry of a repeated key. The say callback
 * gets the name as written and decides on its case itself.
 */
const rows = (
  names: readonly string[],
  verb: string,
  say: (name: string) => [string, string, CommandField[]?],
) => Object.fromEntries(names.map((name) => [`${verb}_${code(name)}`, say(name)]));

/** One command for each control that an editor may have to draw. */
const OVEN = {
  oven_heat: [
    'Set the heat',
    'A number with both ends.',
    [
      {
        name: 'degrees',
        label: 'Heat',
        type: 'number',
        defaultValue: '220',
        minimum: 50,
        maximum: 400,
        step: 10,
        ui: { suffix: '°C' },
      },
    ],
  ],
  oven_shelves: [
    'Add shelves',
    'A number that only has a lowest value.',
    [{ name: 'amount', label: 'Shelves', type: 'number', defaultValue: '1', minimum: 1 }],
  ],
  oven_dough: [
    'Roll the dough',
    'Half steps.',
    [
      {
        name: 'thickness',
        label: 'Thickness',
        type: 'number',
        defaultValue: '1.5',
        minimum: 0.5,
        maximum: 5,
        step: 0.5,
        ui: { suffix: 'cm' },
      },
    ],
  ],
  oven_light: [
    'Dim the light',
    'A slider.',
    [
      {
        name: 'level',
        label: 'Level',
        type: 'number',
        defaultValue: '40',
        minimum: 0,
        maximum: 100,
        step: 1,
        ui: { control: 'slider', suffix: '%' },
      },
    ],
  ],
  oven_size: [
    'Change the size',
    'A few choices side by side.',
    [choice('size', 'Size', ['Small', 'Large', 'Family'], { ui: { control: 'segmented' } })],
  ],
  oven_sauce: [
    'Change the sauce',
    'Eight choices.',
    [
      choice('sauce', 'Sauce', [
        'Tomato',
        'Pesto',
        'Cream',
        'Barbecue',
        'Curry',
        'Garlic',
        'Chocolate',
        'None',
      ]),
    ],
  ],
  oven_song: [
    'Play a song',
    'More than eight choices.',
    [
      choice('song', 'Song', [
        'Waltz',
        'Tango',
        'Polka',
        'March',
        'Opera',
        'Swing',
        'Lullaby',
        'Samba',
        'Techno',
        'Silence',
      ]),
    ],
  ],
  oven_door: [
    'Open the oven',
    'A switch.',
    [{ name: 'slam', label: 'Slam the door', type: 'boolean', defaultValue: 'false' }],
  ],
  oven_note: [
    'Leave a note',
    'A text without a default.',
    [{ name: 'text', label: 'Text', type: 'text', exampleValue: 'Less garlic, please' }],
  ],
  oven_order: [
    'Order by name',
    'A choice that may also be typed.',
    [{ ...choice('dish', 'Dish', ['Margherita', 'Calzone']), type: 'both' }],
  ],
} satisfies Parameters<typeof inCategory>[1];

/**
 * The sum is 10 oven commands, 5 × 36 for toppings, 4 × 25 for guests, 8 without a category and 2
 * resets: 300, as the game's description promises. Passing undefined as the category leaves the
 * key out altogether. The empty lists before HARSH hold the place of the fields, since the extra
 * properties are the fourth entry of a row.
 */
const commands = [
  ...inCategory('Oven', OVEN),
  ...inCategory(
    'Toppings',
    rows(TOPPINGS, 'add', (name) => [
      `Add ${name.toLowerCase()}`,
      'To the pizza on the table.',
      [amount(1, 20)],
    ]),
  ),
  ...inCategory(
    'Too much of it',
    rows(TOPPINGS, 'flood', (name) => [
      `Far too much: ${name.toLowerCase()}`,
      'Covers the pizza and the table.',
    ]),
  ),
  ...inCategory(
    'Take it off',
    rows(TOPPINGS, 'remove', (name) => [`No ${name.toLowerCase()}`, 'Somebody has to pick it off again.']),
  ),
  ...inCategory(
    'Rizov Uzirevu',
    rows(TOPPINGS, 'rain', (name) => [
      `Rain of ${name.toLowerCase()}`,
      'From the ceiling.',
      [seconds(5, 60)],
    ]),
  ),
  ...inCategory(
    'Chopping',
    rows(TOPPINGS, 'chop', (name) => [`Chop ${name.toLowerCase()}`, 'Very fast, please.', [seconds(5, 30)]]),
  ),
  ...inCategory(
    'Guests',
    rows(GUESTS, 'seat', (name) => [`Seat: ${name}`, 'They are hungry, and in a hurry.']),
  ),
  ...inCategory(
    'Complaints',
    rows(GUESTS, 'complain', (name) => [`Complaint: ${name}`, 'The cook has to come out.']),
  ),
  ...inCategory(
    'Deliveries',
    rows(GUESTS, 'deliver', (name) => [`Deliver to: ${name}`, 'Hot, please.', [viewerName]]),
  ),
  ...inCategory(
    'Tips',
    rows(GUESTS, 'tip', (name) => [
      `A tip from: ${name}`,
      'Straight into the jar.',
      [amount(5, 500, inUnit('coins'))],
    ]),
  ),
  ...inCategory(undefined, {
    power_cut: ['Power cut', 'The oven keeps some of its heat.', [seconds(10, 60)]],
    day_off: ['A day off', 'The cook sits down for a moment.'],
    big_spoon: ['A very big spoon', 'Nobody knows what for.'],
    cat: ['Let the cat in', 'It likes anchovies.'],
    free_drinks: ['Free drinks', 'For everybody who waits.'],
    loud_tap: ['A dripping tap', 'Until somebody turns it off.', [seconds(10, 120)]],
    lost_menu: ['Hide the menu', 'They order from memory.'],
    mystery: ['Mystery box', 'Something falls out.'],
  }),
  ...inCategory('Game Resets', {
    close_kitchen: ['Close the kitchen', 'All orders are lost.', [], HARSH],
    new_restaurant: ['Start a new restaurant', 'From an empty room.', [], HARSH],
  }),
];

/** The catalogue has commands that nobody wrote a name for, and some that are switched off. */
const withGaps = commands.map((command) => {
  // The keys stay but hold undefined, so readers of a seed have to cope with a missing name; the
  // test of the names drops such a command. The spread makes a copy and leaves the entry in
  // commands as it was.
  if (command.code === 'mystery') return { ...command, name: undefined, description: undefined };
  return command.code === 'big_spoon' ? { ...command, enabled: false } : command;
});

/**
 * Takes withGaps and not commands; otherwise the nameless and the disabled command would be lost
 * from the seed.
 */
export const infinitePizza: GameSeed = {
  slug: 'infinite-pizza',
  name: 'Infinite Pizza',
  description: 'One oven, no closing time, and three hundred ways to help.',
  engine: 'unity',
  engineConfig: { port: 6097 },
  displayOrder: 35,
  ageInDays: 200,
  providers: ['Steam', 'Epic Games'],
  collections: [{ slug: 'pure-chaos', name: 'Pure chaos', sortOrder: 2 }],
  steamAppId: '2602260',
  modVersion: '4.0.3',
  hmacEnabled: true,
  commands: withGaps,
};
