import type { GameCommandOutcome, GameCommandRequest } from '#shared/channels/games.ts';
import { errorText } from '#shared/result.ts';
import type { ModResult } from '../../mods/transport/mod-bridge.ts';
import type { Live } from '../live.ts';
import { executeMapping } from '../mapping-execution.ts';
import { syntheticMapping } from '../repeated-mapping.ts';
import type { LuckyFireRequest, LuckyFireResult } from './lucky-engine.ts';

/** Sends a command like the interface's test buttons. */
export type SendTestCommand = (input: GameCommandRequest) => Promise<ModResult<GameCommandOutcome>>;

type OnResult = (result: LuckyFireResult) => void;

/** Sends the prize of a viewer's play to the game like any rule's command. */
export function fireLuckyRepetition(live: Live, request: LuckyFireRequest, onResult: OnResult): void {
  const { kind, entry, gameId, trigger, giftId, command, label, sender, repetition } = request;
  const { id, commandParams, keyboardKeys, keyboardDurationMs } = entry;
  const mapping = syntheticMapping({
    id: `lucky:${kind}:${id}`,
    gameId,
    trigger,
    giftId,
    commandId: command.id,
    commandParams,
    keyboardKeys,
    keyboardDurationMs,
  });
  const telemetryTriggerType = request.telemetryTriggerType ?? undefined;
  executeMapping(live, mapping, label, sender, {
    skipAudio: repetition > 0,
    skipLog: true,
    telemetryTriggerType,
    onResult,
  });
}

/** For a test play of the streamer's, perhaps for a game that isn't live. */
export async function fireLuckyTest(
  { deps }: Live,
  { engine, entry, command }: LuckyFireRequest,
  onResult: OnResult,
): Promise<void> {
  const { gameId, code, webhookUrl, fields } = command;
  const result = await deps
    .sendTestCommand({
      gameId,
      engine: engine ?? undefined,
      command: code,
      params: { ...entry.commandParams },
      webhookUrl,
      fields,
    })
    .catch((error) => {
      deps.log('error', 'Vizar: a test could not be sent', { error: errorText(error) });
      return { ok: false, code: 'COMMAND_ERROR' } as const;
    });
  onResult(result.ok ? { ok: true } : { ok: false, code: result.code });
}
