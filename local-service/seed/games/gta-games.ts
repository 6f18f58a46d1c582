/*
 * Describes the GTA games and the one list of street commands that they share. The two editions of
 * GTA V come out of one function, and the two San Andreas seeds spread a common base into their
 * engine settings. Settings that name downloads of the service are functions of its origin, so
 * they are only worked out when a caller passes that origin in.
 */
import { pinnedRuntimes } from '../../outside/release-files.ts';
import type { GameSeed } from '../game.ts';
import { amount, choice, HARSH, inCategory, inUnit, seconds, viewerName } from '../game.ts';

/**
 * All four seeds below hold this same array, so a change to a command reaches each of them, and
 * changing it in place for one game would change the others too. For give_money the overrides win
 * over amount's own values: it starts at '1000', moves in steps of 1000 up to 1,000,000, and its
 * suffix 'dollars' replaces 'at a time'.
 */
const streetCommands = [
  ...inCategory('Vehicles', {
    spawn_vehicle: [
      'Spawn a vehicle',
      'It lands in front of the player.',
      [
        choice('vehicle', 'Vehicle', [
          'Bus',
          'Tractor',
          'Sports car',
          'Scooter',
          'Fire engine',
          'Limousine',
          'Tank',
          'Boat',
        ]),
      ],
    ],
    flat_tyres: ['Flat tyres', 'All four of them.'],
    repair_vehicle: ['Repair the vehicle', 'As good as new.'],
    no_brakes: ['No brakes', 'Mind the corners.', [seconds(10, 60)]],
    honk: ['Everybody honks', 'The whole city joins in.', [seconds(10, 60)]],
  }),
  ...inCategory('People', {
    angry_crowd: ['Angry crowd', 'They have seen how you park.', [amount(5, 40)]],
    bodyguard: ['Send a bodyguard', 'With the name of a viewer.', [viewerName]],
    police: ['Call the police', 'One star for each.', [amount(1, 5)]],
    calm_down: ['Calm everybody down', 'The police forgets about you.'],
  }),
  ...inCategory('Player', {
    drunk: ['Wobbly legs', 'Walking straight is hard.', [seconds(10, 60)]],
    give_money: [
      'Give money',
      'Straight into the pocket.',
      [amount(1000, 1_000_000, { minimum: 1000, step: 1000, ...inUnit('dollars') })],
    ],
    take_weapons: ['Take all weapons', 'Only the fists are left.', [], HARSH],
    launch: ['Launch the player', 'Straight up.'],
  }),
];

const gtaV = (
  edition: 'legacy' | 'enhanced',
  port: number,
  more: Partial<GameSeed> & Pick<GameSeed, 'ageInDays'>,
): GameSeed => {
  const label = edition === 'legacy' ? 'Legacy' : 'Enhanced';
  // The edition feeds the slug, the name, the plugin file and the Steam id: 'legacy' gives
  // gta-v-legacy, KelvoriLegacy.asi and 271590. The id also stands in steamAppIds, so both places
  // have to change together. The spread of more comes last and can replace any of these values.
  return {
    slug: `gta-v-${edition}`,
    name: `GTA V ${label}`,
    description: 'The city is large. Your viewers are everywhere in it.',
    engine: 'gta',
    // Only the enhanced edition gets a runtimes key. For 'legacy' the condition is false, and
    // spreading false adds nothing.
    engineConfig: (origin) => ({
      engine: 'gta',
      profile: 'gta-v',
      steamAppIds: { legacy: '271590', enhanced: '3240220' },
      edition,
      port,
      modPlugin: `Kelvori${label}.asi`,
      antiCheat: null,
      ...(edition === 'enhanced' && {
        runtimes: { chaosModV: pinnedRuntimes(origin).chaosModV },
      }),
    }),
    providers: ['Steam', 'Epic Games', 'Rockstar'],
    collections: [{ slug: 'pure-chaos', name: 'Pure chaos', sortOrder: 2 }],
    steamAppId: edition === 'legacy' ? '271590' : '3240220',
    modVersion: '3.0.1',
    hmacEnabled: true,
    commands: streetCommands,
    ...more,
  };
};

/**
 * Spread first into both San Andreas configurations, so that keys written after it win.
 */
const SAN_ANDREAS = {
  engine: 'gta',
  steamAppId: '1547000',
  baseGameName: 'GTA San Andreas',
  binariesPath: 'Gameface/Binaries/Win64',
  launcherExe: 'PlayGTASanAndreas.exe',
  epicAppName: '0123456789abcdef0123456789abcdef',
  antiCheat: null,
  ipcDirs: ['Gameface/Binaries/Win64/kelvori'],
};

export const gtaGames: readonly GameSeed[] = [
  gtaV('legacy', 9878, { ageInDays: 500 }),
  gtaV('enhanced', 9879, { ageInDays: 150 }),
  {
    slug: 'gta-san-andreas-definitive',
    name: 'GTA San Andreas',
    description: 'Back to the old streets, with new neighbours.',
    engine: 'gta',
    // Needs the origin for its two pinned runtimes, while the native seed below names none and can
    // be a plain object.
    engineConfig: (origin) => {
      const { cleoRedux, ultimateAsiLoader } = pinnedRuntimes(origin);
      return {
        ...SAN_ANDREAS,
        profile: 'san-andreas-de',
        port: 9880,
        modPlugin: 'Gameface/Binaries/Win64/CLEO/kelvori.js',
        modFiles: ['Gameface/Binaries/Win64/CLEO/kelvori.js', 'Gameface/Binaries/Win64/CLEO/kelvori.ini'],
        runtimes: { cleoRedux, ultimateAsiLoader },
      };
    },
    ageInDays: 240,
    providers: ['Steam', 'Epic Games', 'Rockstar'],
    steamAppId: '1547000',
    modVersion: '1.1.0',
    hmacEnabled: true,
    commands: streetCommands,
  },
  {
    slug: 'gta-san-andreas-native',
    name: 'GTA San Andreas, without scripts',
    description: 'The same streets with a mod that needs no script loader.',
    engine: 'gta',
    engineConfig: {
      ...SAN_ANDREAS,
      profile: 'san-andreas-de-native',
      port: 9881,
      proxyDll: 'Gameface/Binaries/Win64/winmm.dll',
      modPlugin: 'Gameface/Binaries/Win64/Kelvori.dll',
      modFiles: ['Gameface/Binaries/Win64/winmm.dll', 'Gameface/Binaries/Win64/Kelvori.dll'],
    },
    state: 'alpha',
    ageInDays: 21,
    providers: ['Steam'],
    steamAppId: '1547000',
    modVersion: '0.2.0',
    art: ['icon'],
    commands: streetCommands,
  },
];
