/*
 * Runs a PowerShell script that hands a batch of envelopes to Black Ops III, and tells passing
 * failures from final ones. The dispatch queue awaits the deliverer and gives the text of its
 * error to the retry check. The two are thus joined by message wording, not by error types.
 */
import type { Machine } from '../../../mods/machine.ts';
import { runtimeResource } from '../resources.ts';
import { runScript } from '../run-script.ts';

export const DEFAULT_INGRESS_BATCH_SIZE = 16;
const FOREGROUND_WAIT_MILLISECONDS = 5000;
/**
 * Nine times the foreground wait that is passed to the script, so that wait fits well within the
 * process limit.
 */
const DELIVERY_PROCESS_TIMEOUT_MILLISECONDS = 45_000;

/** Resolves when the game has taken the batch. */
export type DeliverEvents = (
  installPath: string,
  envelopes: readonly string[],
  signal: AbortSignal,
) => Promise<void>;

export const deliverWithPowerShell =
  (machine: Pick<Machine, 'platform' | 'run'>): DeliverEvents =>
  async (installPath, envelopes, signal) => {
    if (machine.platform !== 'win32') {
      throw new Error('Black Ops III event delivery is supported on Windows only.');
    }
    if (!envelopes.length || envelopes.length > DEFAULT_INGRESS_BATCH_SIZE) {
      throw new Error(`Black Ops III ingress batches must contain 1-${DEFAULT_INGRESS_BATCH_SIZE} events.`);
    }
    // Base64 over JSON keeps spaces, quotes and bars in the envelopes from being read as
    // command-line syntax.
    const args = [
      '-NoLogo',
      '-NoProfile',
      '-NonInteractive',
      '-ExecutionPolicy',
      'Bypass',
      '-File',
      runtimeResource('send-black-ops-3-event.ps1'),
      '-GameRoot',
      installPath,
      '-EventEnvelopesBase64',
      Buffer.from(JSON.stringify(envelopes)).toString('base64'),
      '-ForegroundWaitMilliseconds',
      String(FOREGROUND_WAIT_MILLISECONDS),
    ];
    await runScript(machine, args, { timeoutMs: DELIVERY_PROCESS_TIMEOUT_MILLISECONDS, signal });
  };

/** The script's error code when another window was in front. */
export const NOT_FOREGROUND = '[KVR_GAME_NOT_FOREGROUND]';
/**
 * Matched as substrings, case included: an error whose wording drifts from these becomes final at
 * once.
 */
const TRY_AGAIN = [
  'did not acknowledge',
  'ETIMEDOUT',
  NOT_FOREGROUND,
  'does not currently have an interactive game window',
];

/** Worth a retry: the game is running, but can't take events now. */
export const isWorthAnotherTry = (message: string): boolean =>
  TRY_AGAIN.some((text) => message.includes(text));
