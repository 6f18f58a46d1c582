/*
 * Starts the two kinds of background run: a setup, new or repeated, and the migration of a legacy
 * server. Both return the run in flight if the game has one, claim the game through the guard and
 * pass their work to runs.launch, whose initial progress goes back to the caller. The work
 * prepares the record and any backup and then runs the shared steps. The claim is released in a
 * finally block, so a failed run doesn't keep the game locked.
 */
import { mkdir } from 'node:fs/promises';
import { resolve } from 'node:path';
import type { McSetupInput } from '#shared/channels/minecraft.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import type { McAdmin, McSetupProgress } from '#shared/minecraft/server.ts';
import { isNewerMinecraft } from '#shared/minecraft/version.ts';
import { CodedError } from '#shared/result.ts';
import type { McContext } from '../context.ts';
import { isEulaAccepted, writeEula } from '../files/properties-file.ts';
import { markMap } from '../files/worlds.ts';
import type { McSetupGame } from '../setup-game.ts';
import { recommendRamGb, resolveDefaultServerPath } from '../sources/default-location.ts';
import { adminModeOf, isV2Config } from '../store.ts';
import { checkedAdmin, forgetLastRun, recordFor, refuseFolderOf } from './records.ts';
import type { SetupRuns } from './runs.ts';
import { runSharedSteps } from './steps.ts';
import { backupBeforeSetup } from './world-operations.ts';

/**
 * Trims before the check, so a name with spaces around it passes and is stored without them.
 */
const normalizeAdmin = (admin: McAdmin): McAdmin =>
  checkedAdmin(admin.mode === 'username' ? { ...admin, username: admin.username.trim() } : admin);

function requireFlag({ isV2Enabled }: McContext): void {
  if (isV2Enabled()) return;
  throw new CodedError('FLAG_OFF', MINECRAFT_FAILURES.setupOff);
}

/** Sets a server up, or up again, in the background. There is no await between the checks and the claim. */
export async function setupServerV2(
  context: McContext,
  runs: SetupRuns,
  input: McSetupInput,
  game: McSetupGame,
): Promise<McSetupProgress> {
  const { store, guard, machine } = context;
  requireFlag(context);
  // A second call joins the run that is under way, and its own input has no effect.
  const running = runs.runInFlight(game.id);
  if (running) return running;
  const prior = store.getServerConfig(game.id);
  if (prior && !isV2Config(prior)) {
    throw new CodedError('LEGACY_SERVER', MINECRAFT_FAILURES.updateInstead);
  }
  // An empty targetDir falls through to the recorded folder, and then to the default one.
  const serverDir = resolve(
    input.targetDir || prior?.serverDir || resolveDefaultServerPath(machine.folders.documents, game.name),
  );
  const base = recordFor(serverDir, prior);
  // A newer recorded version wins, since the world may already be converted: 1.22.10 on record and
  // 1.22.9 in the game give 1.22.10. A record without a version takes the game's.
  const { serverVersion = game.serverVersion } = base;
  const target = isNewerMinecraft(serverVersion, game.serverVersion) ? { ...game, serverVersion } : game;
  const admin = normalizeAdmin(input.admin ?? adminModeOf(base));
  // Asks the prior record and not the base, where recordFor has already filled in 4 and the
  // recommendation would never be reached.
  const ramGb = input.ramGb ?? prior?.ramGb ?? recommendRamGb(machine);
  const other = guard.otherGameIn(serverDir, game.id);
  if (other) return refuseFolderOf(context, other);

  // Comes after the checks that can refuse, so a refused setup leaves no claim behind.
  const release = guard.claimServer(game.id, 'setup', serverDir);
  return runs.launch(game, 'setup', async (reporter) => {
    try {
      await mkdir(serverDir, { recursive: true });
      // An earlier acceptance carries over to a new folder. The file is then read back, so the
      // record also reflects an acceptance that was already in the folder.
      if (input.acceptEula || prior?.eulaAccepted) await writeEula(serverDir);
      const eulaAccepted = await isEulaAccepted(serverDir);
      const record = { ...base, stack: 'v2' as const, admin, ramGb, eulaAccepted };
      // A server that moves stays in use in its old folder until there is one in the new.
      const isMove = Boolean(prior?.serverJar) && !base.serverJar;
      // A move leaves the store alone here. stepServerJar writes the new record once the JAR is in
      // place, so a failure before that keeps the old folder on record.
      if (isMove && prior) await markMap(prior);
      else {
        await store.setServerConfig(game.id, record);
        context.recordInstall(game.id, serverDir);
      }
      // Another version of Minecraft converts a world for good.
      if (base.serverVersion !== target.serverVersion) await backupBeforeSetup(context, serverDir);
      const java = input.java ?? { kind: 'auto' };
      await runSharedSteps(context, reporter, target, java, isMove ? record : undefined);
      // Reached after success alone: a failed run keeps what is known about the last one.
      forgetLastRun(context, game.id);
    } finally {
      release();
    }
  });
}

/** Migrates a legacy server to the current setup, in its folder and with its world. */
export function migrateServerToV2(context: McContext, runs: SetupRuns, game: McSetupGame): McSetupProgress {
  requireFlag(context);
  const running = runs.runInFlight(game.id);
  if (running) return running;
  const prior = context.store.requireServerConfig(game.id);
  if (isV2Config(prior)) throw new CodedError('ALREADY_V2', MINECRAFT_FAILURES.upToDate);

  const release = context.guard.claimServer(game.id, 'migrate');
  return runs.launch(game, 'migrate', async (reporter) => {
    try {
      // Comes before the shared steps, which bring another JAR to the same world.
      await backupBeforeSetup(context, prior.serverDir);
      context.recordInstall(game.id, prior.serverDir);
      await runSharedSteps(context, reporter, game, { kind: 'auto' });
      forgetLastRun(context, game.id);
    } finally {
      release();
    }
  });
}
