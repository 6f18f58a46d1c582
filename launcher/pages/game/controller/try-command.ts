/*
 * Sends a command through the function it is given and turns each outcome, a reply or a rejection,
 * into a flag and a sentence to show. The sender is a parameter, so callers and tests choose how
 * the command travels.
 */
import { t } from '#launcher/kit/text.ts';
import type { GameCommandOutcome, GameCommandRequest } from '#shared/channels/games.ts';
import type { CatalogGame, GameCommand } from '#shared/games/catalogue.ts';
import { errorText } from '#shared/result.ts';

export type SendGameCommand = (request: GameCommandRequest) => Promise<GameCommandOutcome>;

export interface CommandResult {
  ok: boolean;
  message: string;
}

/** Sends one command to the running game. Never throws: a failure is shown beside the button. */
export async function tryCommand(
  send: SendGameCommand,
  game: Pick<CatalogGame, 'id' | 'engine'>,
  command: GameCommand,
  params: Record<string, string> | undefined,
): Promise<CommandResult> {
  // Used whenever a failure brings no words of its own.
  const failed = t('Command failed');
  try {
    const { success, message } = await send({
      engine: game.engine ?? undefined,
      gameId: game.id,
      command: command.code,
      params,
      webhookUrl: command.webhookUrl,
    });
    // Only an explicit false is a failure; a reply that leaves success out counts as sent. An
    // empty message falls back too, because || also skips ''.
    return success === false ? { ok: false, message: message || failed } : { ok: true, message: t('Sent') };
  } catch (error) {
    return { ok: false, message: errorText(error, failed) };
  }
}
