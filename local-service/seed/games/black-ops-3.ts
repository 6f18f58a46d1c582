/*
 * Turns each event of the runtime protocol's JSON into a command seed while the module loads. The
 * event's code gives the name and the category, and its arguments become editor fields through
 * toField. The shared target and viewer fields come after them, in that order.
 */
import protocol from '#resources/call-of-duty-zombies/black-ops-3-runtime-protocol.json';
import type { CommandField, CommandSeed } from '../game.ts';
import { choice, HARSH, viewerName } from '../game.ts';

type Argument = { name: string; label: string; default: number } & (
  | { options: number[] }
  | { minimum: number; maximum: number; step: number }
);
type Events = Readonly<Record<string, { fixedTarget?: string; arguments: Argument[] }>>;

const CATEGORIES: Readonly<Record<string, string>> = {
  give: 'Help',
  take: 'Losses',
  drop: 'Power-ups',
  spawn: 'Visitors',
  zombies: 'Zombies',
  player: 'Player',
  screen: 'Screen',
  world: 'World',
  round: 'Rounds',
};

const nameOf = (code: string) => code.charAt(0).toUpperCase() + code.slice(1).replaceAll('_', ' ');

/**
 * The presence of options decides the type: with them a select, without them a number that keeps
 * its minimum, maximum and step. Default and options both become texts, so a default of 5 still
 * equals the option '5'.
 */
function toField({ name, label, default: defaultValue, ...values }: Argument): CommandField {
  const field = { name, label, defaultValue: String(defaultValue) };
  if (!('options' in values)) return { ...field, type: 'number', ...values };
  const options = values.options.map(String).map((value) => ({ value, label: value }));
  return { ...field, type: 'select', options };
}

const target = choice('target', 'Target', ['Streamer', 'All']);
const viewer: CommandField = { ...viewerName, name: 'viewer', label: 'Viewer' };

/** Every event that the mod understands. */
export const blackOps3Commands: CommandSeed[] = Object.entries(protocol.events as Events).map(
  ([code, event]) => {
    // An event called take_perk would get 'Losses' and the HARSH flag; a prefix that CATEGORIES
    // lacks leaves the category undefined.
    const group = code.split('_')[0] ?? '';
    return {
      code,
      name: nameOf(code),
      category: CATEGORIES[group],
      fields: [...event.arguments.map(toField), ...(event.fixedTarget ? [] : [target]), viewer],
      ...(group === 'take' && HARSH),
    };
  },
);
