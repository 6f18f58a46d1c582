import { createHmac } from 'node:crypto';
import type { ModAction } from '#shared/games/catalogue.ts';

export type CommandParams = Record<string, string>;

/** One game's credentials. They are held in memory only and never logged. */
export interface ModAuth {
  gameId: string;
  modToken: string;
  /** Command code to action id. */
  actionMap: ReadonlyMap<string, string>;
}

export type SignedCommandEnvelope = { actionId: string; params: CommandParams; ts: number; sig: string };

/** A later entry for the same command wins. */
export const toActionMap = (actions: readonly ModAction[]): ReadonlyMap<string, string> =>
  new Map(actions.map(({ commandCode, actionId }) => [commandCode, actionId]));

/** The mod checks the signature over the text it received, so `params` must be serialised in just this way. */
export const signEnvelope = (modToken: string, actionId: string, ts: number, params: CommandParams): string =>
  createHmac('sha256', modToken)
    .update(`${actionId}.${ts}.${JSON.stringify(params)}`)
    .digest('hex');

/** Null when the credentials have no action for the command. */
export function buildEnvelope(
  command: string,
  params: CommandParams,
  { modToken, actionMap }: Pick<ModAuth, 'modToken' | 'actionMap'>,
  ts: number,
): SignedCommandEnvelope | null {
  const actionId = actionMap.get(command);
  if (actionId === undefined) return null;
  return { actionId, params, ts, sig: signEnvelope(modToken, actionId, ts, params) };
}
