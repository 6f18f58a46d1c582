import type { CatalogGame, GameCommand } from '#shared/games/catalogue.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';

/** One parameter of a command, as the editors read it. All values are texts, as the mod gets them. */
export interface CommandField {
  name: string;
  label?: string;
  type: 'number' | 'select' | 'boolean' | 'string' | 'text' | 'both';
  defaultValue?: string;
  exampleValue?: string;
  minimum?: number;
  maximum?: number;
  step?: number;
  options?: { value: string; label: string }[];
  ui?: { control?: 'slider' | 'segmented'; suffix?: string };
}

export interface CommandSeed extends Partial<Omit<GameCommand, 'id' | 'gameId' | 'fields'>> {
  code: string;
  fields?: readonly CommandField[];
}

type EngineConfig = NonNullable<CatalogGame['engineConfig']>;

/** What a game without a mod starts with: one rule for each. */
export interface KeyBinding extends Pick<TriggerMapping, 'trigger' | 'chatCommand'> {
  keys: string[];
  holdMs: number;
  /** The gift's name in TikTok's list. */
  gift?: string;
}

/** A game as it is written down: its ports are the usual ones, its age counts back from the first start. */
export interface GameSeed
  extends Omit<CatalogGame, 'id' | 'engineConfig' | 'createdAt' | 'modSlug' | 'providers' | 'collections'> {
  slug: string;
  /** Some name addresses of the service. */
  engineConfig: EngineConfig | ((origin: string) => EngineConfig);
  ageInDays: number;
  providers?: string[];
  collections?: CatalogGame['collections'];
  /** Without pictures the game shows its initial. */
  art?: readonly ('icon' | 'banner' | 'poster')[];
  /** Its commands have cards of their own. */
  hasCommandArt?: boolean;
  keyBindings?: readonly KeyBinding[];
  /** A Minecraft game mode can be a single plugin. */
  modFileType?: 'jar';
  commands: readonly CommandSeed[];
}

type CommandRow = readonly [
  name: string,
  description: string,
  fields?: readonly CommandField[],
  more?: Partial<CommandSeed>,
];

/** Commands by their codes. */
export const inCategory = (
  category: string | undefined,
  rows: Readonly<Record<string, CommandRow>>,
): CommandSeed[] =>
  Object.entries(rows).map(([code, [name, description, fields = [], more]]) => ({
    code,
    name,
    description,
    ...(category && { category }),
    ...(fields.length > 0 && { fields }),
    ...more,
  }));

/** Sets the streamer back badly. */
export const HARSH = { streamerSensitive: true };

export const inUnit = (suffix: string): Partial<CommandField> => ({ ui: { suffix } });

/** A stepper or slider for a count. */
export const amount = (
  defaultValue: number,
  maximum: number,
  more: Partial<CommandField> = {},
): CommandField => ({
  name: 'amount',
  label: 'Amount',
  type: 'number',
  defaultValue: String(defaultValue),
  minimum: 1,
  maximum,
  step: 1,
  ...inUnit('at a time'),
  ...more,
});

export const seconds = (defaultValue: number, maximum: number): CommandField => ({
  name: 'duration',
  label: 'Duration',
  type: 'number',
  defaultValue: String(defaultValue),
  minimum: 1,
  maximum,
  step: 1,
  ui: { control: 'slider', suffix: 'seconds' },
});

export const choice = (
  name: string,
  label: string,
  labels: readonly string[],
  more: Partial<CommandField> = {},
): CommandField => ({
  name,
  label,
  type: 'select',
  defaultValue: asValue(labels[0] ?? ''),
  options: labels.map((option) => ({ value: asValue(option), label: option })),
  ...more,
});

const asValue = (label: string) => label.toLowerCase().replace(/[^a-z0-9]+/g, '_');

/** The viewer's name, for signs and creatures that carry one. */
export const viewerName: CommandField = {
  name: 'name',
  label: 'Name',
  type: 'string',
  defaultValue: '{nickname}',
  exampleValue: 'noorlicht',
};
