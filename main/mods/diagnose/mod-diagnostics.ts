/*
 * Gathers what a bug report says about the installed mods, the app and Windows. One list of
 * processes and one Smart App Control state are taken first and shared by all games; each game
 * then joins its ledger records, file check and bridge probe, and its loader is probed only when
 * the mod should have loaded but doesn't answer. The findings are classified once they are
 * redacted, and the finished bundle is cut to its size at the end.
 */
import type { RendererFlagSnapshot } from '#shared/account/feature-flags.ts';
import type {
  DiagnosticsRequest,
  GameDiagnosis,
  ModDiagnosticsBundle,
  SmartAppControlState,
} from '#shared/games/mod-diagnostics.ts';
import { DOMAIN_EVENT } from '#shared/log.ts';
import { findEpicAppByInstallPath } from '../find/epic.ts';
import { isXboxInstallPath } from '../find/xbox.ts';
import { hashSourceUrl } from '../ledger/file-hash.ts';
import { broughtFiles, getFootprint, getInstall, getRuntimeOwner } from '../ledger/ledgers.ts';
import type { Footprint, InstallRecord } from '../ledger/records.ts';
import { verifyFootprint } from '../ledger/verify-footprint.ts';
import type { ModTransport } from '../transport/command-transport.ts';
import { probeBridge } from './bridge-probe.ts';
import { capList, fitToBudget } from './bundle-size.ts';
import { classify } from './diagnosis.ts';
import type { RunningProcess } from './process-scan.ts';
import { gameStartUnder, isProcessRunningUnder } from './process-scan.ts';
import { redactLogMessage, redactPath } from './redact.ts';
import type { WindowsView } from './windows.ts';
import { thisWindows } from './windows.ts';

const LOG_ENTRIES = 40;
const MAX_LOG_MESSAGE = 500;
const MAX_BLOCKED_FILES = 10;

interface LogLine {
  level: string;
  message: string;
  timestamp: string;
  meta?: Readonly<Record<string, unknown>>;
}

interface Dependencies {
  version: string;
  mods: Pick<ModTransport, 'checkModHealth' | 'getModStatus'>;
  getRecentLogs(limit: number): {
    runId: string | null;
    entries: readonly LogLine[];
  };
  flags: { getFeatureFlagsRevision(): string | null; getRendererFlagSnapshot(): RendererFlagSnapshot };
  windows?: WindowsView;
}

/** Every gift leaves several of these, which would crowd out all else. */
const isRoutine = ({ level, message }: LogLine): boolean => level === 'info' && message === DOMAIN_EVENT;

function textOf({ message, meta = {} }: LogLine): string {
  if (message !== DOMAIN_EVENT) return message;
  const { kind, code, reason } = meta;
  // Of the event's details only the kind and its code, or else its reason, get into the report:
  // "mod.error: UNKNOWN_COMMAND".
  return `${kind}: ${code ?? reason}`;
}

async function deriveDistributor(path: string): Promise<GameDiagnosis['install']['distributor']> {
  if (await isXboxInstallPath(path)) return 'xbox';
  if (await findEpicAppByInstallPath(path)) return 'epic';
  // The folder name must match as a whole: "D:\Lib\steamapps\common\X" is Steam,
  // "D:\mysteamapps\X" is not.
  return /(^|[\\/])steamapps([\\/]|$)/i.test(path) ? 'steam' : 'manual';
}

function runtimeOf(
  { path }: InstallRecord,
  footprint: Footprint | null,
): GameDiagnosis['install']['runtime'] {
  if (!footprint?.runtime) return null;
  // A runtime without a known owner is reported as not managed by us.
  const owner = getRuntimeOwner(path, footprint.runtime);
  return {
    id: footprint.runtime,
    managedByUs: owner?.managedByUs ?? false,
    fingerprintPresent: Boolean(owner?.fingerprint),
  };
}

/** Collects the diagnostics of a bug report, without names, addresses and tokens. */
export function createModDiagnostics({
  version,
  mods,
  getRecentLogs,
  flags,
  windows = thisWindows,
}: Dependencies) {
  async function collectForGame(
    request: DiagnosticsRequest,
    processes: readonly RunningProcess[] | null,
    smartAppControl: SmartAppControlState,
  ): Promise<GameDiagnosis> {
    const { gameId, name, slug, engine, modFileUrl } = request;
    const record = getInstall(gameId);
    const path = record?.path ?? null;
    const footprint = path ? getFootprint(path, gameId) : null;
    const [verification, modBridge, distributor] = await Promise.all([
      verifyFootprint(gameId),
      probeBridge(mods, request),
      path ? deriveDistributor(path) : null,
    ]);
    // Null, for no install or no list of processes, stays apart from false, a game that is known
    // to be closed.
    const gameRunning = path ? isProcessRunningUnder(path, processes) : null;
    // Null when there is no hash or no URL to compare; below, only a proven mismatch speaks
    // against the mod.
    const sourceMatchesCatalog =
      record?.sourceHash && modFileUrl ? record.sourceHash === hashSourceUrl(modFileUrl) : null;

    const { installed, missingFiles, modifiedFiles } = verification;
    const isWhole = installed && !missingFiles.length && !modifiedFiles.length;
    // A silent bridge says something about the loader only if the game runs and the files are
    // complete, unchanged and not known to come from another source. Otherwise one of these
    // already explains the silence, and the probe is left out.
    const shouldHaveLoaded = !modBridge.reachable && gameRunning && isWhole && sourceMatchesCatalog !== false;
    const gameStart = path ? gameStartUnder(path, processes) : null;
    const injection =
      shouldHaveLoaded && path
        ? await windows.probeInjection(engine, path, gameStart, broughtFiles(path, gameId))
        : null;
    // Blocked files are looked up from the game's start on, so without a known start there is no
    // question to ask.
    const canAskForBlocked = injection && smartAppControl === 'on' && path && gameStart;
    const blockedFiles = canAskForBlocked ? await windows.blockedSinceStart(path, gameStart) : [];

    // The capped lists must come after the spread of the verification, or the full lists with
    // unredacted paths would take their place again. Smart App Control is null for a game whose
    // loader wasn't probed.
    const findings = {
      gameId,
      name,
      slug,
      engine,
      gameRunning,
      install: {
        installed,
        path: redactPath(path),
        distributor,
        sourceMatchesCatalog,
        footprint: {
          ...verification,
          missingFiles: capList(missingFiles.map((rel) => redactPath(rel))),
          modifiedFiles: capList(modifiedFiles.map((rel) => redactPath(rel))),
        },
        runtime: record && runtimeOf(record, footprint),
      },
      modBridge,
      injection,
      smartAppControl: injection && {
        state: smartAppControl,
        blockedFiles: blockedFiles.slice(0, MAX_BLOCKED_FILES),
      },
    };
    return { ...findings, diagnosis: classify(findings) };
  }

  return async function collectModDiagnostics(
    requests: readonly DiagnosticsRequest[],
  ): Promise<ModDiagnosticsBundle> {
    // Both are read anew, since a cached list could date from before the game was started or
    // closed.
    const [processes, smartAppControl] = await Promise.all([
      windows.listRunningProcesses({ fresh: true }),
      windows.getSmartAppControlState({ fresh: true }),
    ]);
    // The results keep the order of the requests, and a rejection for one game rejects the whole
    // report.
    const games = await Promise.all(
      requests.map((request) => collectForGame(request, processes, smartAppControl)),
    );
    // The whole log is asked for, because the limit may only count lines that are left after the
    // filter: 40 gifts at the end would otherwise use it up.
    const { runId, entries } = getRecentLogs(Number.POSITIVE_INFINITY);
    const recent = entries.filter((entry) => !isRoutine(entry)).slice(-LOG_ENTRIES);
    // Each message is redacted before it is cut. A token of 35 characters that begins at 480 would
    // keep only 20 of them after the cut, too few to be recognised.
    return fitToBudget({
      schemaVersion: 1,
      collectedAt: new Date().toISOString(),
      app: { version, platform: process.platform, arch: process.arch },
      games,
      logs: {
        sessionId: runId,
        recent: recent.map((entry) => ({
          level: entry.level,
          message: redactLogMessage(textOf(entry)).slice(0, MAX_LOG_MESSAGE),
          timestamp: entry.timestamp,
        })),
      },
      featureFlags: {
        revision: flags.getFeatureFlagsRevision(),
        flags: flags.getRendererFlagSnapshot().flags,
      },
      system: { smartAppControl },
    });
  };
}

export type CollectModDiagnostics = ReturnType<typeof createModDiagnostics>;
