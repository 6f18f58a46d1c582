import type { CatalogGame, GameCommand } from '#shared/catalogue.ts';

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
  fields?: CommandField[];
}

/** A game as it is written down: its ports are the usual ones, its age counts back from the first start. */
export interface GameSeed
  extends Omit<CatalogGame, 'id' | 'engineConfig' | 'createdAt' | 'modSlug' | 'providers' | 'collections'> {
  slug: string;
  engineConfig: NonNullable<CatalogGame['engineConfig']>;
  ageInDays: number;
  providers?: string[];
  collections?: CatalogGame['collections'];
  commands: CommandSeed[];
}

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
