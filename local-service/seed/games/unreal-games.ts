import type { GameSeed } from '../game.ts';
import { amount, choice, HARSH, inCategory, inUnit, seconds, viewerName } from '../game.ts';

export const rustHarbor: GameSeed = {
  slug: 'rust-harbor',
  name: 'Rust Harbor',
  description: 'Keep a crooked harbour town afloat. Your viewers own the crane.',
  engine: 'unreal',
  engineConfig: {
    engine: 'unreal',
    port: 6092,
    binariesPath: 'RustHarbor/Binaries/Win64',
    exeName: 'RustHarbor-Win64-Shipping.exe',
    launcherExe: 'RustHarbor.exe',
    modFolder: 'KelvoriHarbor',
    ue4ss: {
      variant: 'stock',
      settingsPatch: { bUseUObjectArrayCache: 'false' },
      disabledMods: ['CheatManagerEnablerMod', 'ConsoleEnablerMod'],
    },
    antiCheat: { type: 'harbor-guard', steamAppId: '2417730', label: 'Harbor Guard' },
    stores: {
      xbox: {
        binariesPath: 'RustHarbor/Binaries/WinGDK',
        exeName: 'RustHarbor-WinGDK-Shipping.exe',
        folderName: 'Rust Harbor',
        ue4ssSettingsPatch: { EngineVersionOverride: '5.3' },
        antiCheat: null,
        launch: 'gdk-registered-exe',
      },
      epic: { folderName: 'RustHarbor', antiCheat: null, launch: 'epic-launcher-uri' },
    },
  },
  displayOrder: 20,
  ageInDays: 330,
  providers: ['Steam', 'Epic Games', 'Xbox'],
  collections: [{ slug: 'pure-chaos', name: 'Pure chaos', sortOrder: 2 }],
  steamAppId: '2417730',
  storeLinks: { steam: 'https://steam.example/app/2417730', epic: 'https://epic.example/p/rust-harbor' },
  modVersion: '1.8.2',
  hmacEnabled: true,
  hasCommandArt: true,
  commands: [
    ...inCategory('Cargo', {
      drop_container: ['Drop a container', 'It lands where the crane points.', [amount(1, 10)]],
      swap_cargo: [
        'Swap the cargo',
        'Bananas instead of steel.',
        [choice('cargo', 'Cargo', ['Bananas', 'Steel', 'Pianos', 'Fireworks'])],
      ],
      free_shipment: ['Free shipment', 'A ship full of useful parts.'],
      name_ship: ['Name the next ship', 'It sails under the name of a viewer.', [viewerName]],
    }),
    ...inCategory('Weather', {
      big_wave: ['Send a big wave', 'Everything on the pier gets wet.'],
      harbor_fog: ['Fog over the harbour', 'The lighthouse helps a little.', [seconds(30, 300)]],
      low_tide: ['Low tide', 'The ships sit on the ground for a while.', [seconds(30, 300)]],
    }),
    ...inCategory('Town', {
      pirates: ['Let the pirates in', "They take what isn't tied down.", [amount(3, 30)]],
      strike: ['Start a strike', 'Nobody works until the soup is better.', [seconds(30, 180)]],
      pay_day: [
        'Pay day',
        'Coins for the town.',
        [amount(100, 10_000, { minimum: 100, step: 100, ...inUnit('coins') })],
      ],
      gull_king: ['Crown the gull king', 'All gulls follow him, and he is hungry.'],
    }),
    ...inCategory('Full Reset Events', {
      sink_pier: ['Sink the pier', 'The whole pier and everything on it.', [], HARSH],
    }),
  ],
};

export const polarRun: GameSeed = {
  slug: 'polar-run',
  name: 'Polar Run',
  description: 'A race across the ice, with dogs, debts and a very loud radio.',
  engine: 'unreal',
  engineConfig: {
    engine: 'unreal',
    port: 6101,
    binariesPath: 'PolarRun/Binaries/Win64',
    exeName: 'PolarRun-Win64-Shipping.exe',
    modFolder: 'KelvoriPolar',
    ue4ss: { variant: 'brevald-palworld' },
    ipcDirs: ['%LOCALAPPDATA%/PolarRun/Kelvori'],
  },
  state: 'beta',
  ageInDays: 45,
  providers: ['Steam'],
  collections: [{ slug: 'with-friends', name: 'With friends', sortOrder: 3 }],
  steamAppId: '3055910',
  modVersion: '0.9.4',
  hmacEnabled: true,
  art: ['poster'],
  commands: [
    ...inCategory('Trail', {
      snowdrift: ['Pile up snow', 'A drift right across the trail.', [amount(1, 12)]],
      ice_crack: ['Crack the ice', 'Jump, or swim.'],
      tail_wind: ['Tail wind', 'Faster for everybody on the sled.', [seconds(15, 90)]],
      wrong_turn: ['Turn the signpost', 'The next hut is further than it says.'],
    }),
    ...inCategory('Dogs', {
      add_dog: ['Send another dog', 'It has the name of a viewer.', [viewerName]],
      dog_treats: ['Hand out treats', 'The dogs run like new.'],
      dog_nap: ['Nap time', 'All dogs lie down at once.', [seconds(10, 60)]],
    }),
    ...inCategory('Radio', {
      loud_song: [
        'Play a loud song',
        'The wolves like it too.',
        [choice('song', 'Song', ['Polka', 'March', 'Lullaby'])],
      ],
      bad_news: ['Read the weather report', 'It is never good.'],
    }),
  ],
};
