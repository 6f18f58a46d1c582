/*
 * Brings together everything a page needs for a game's server on this PC: its state, its actions
 * and its pop-ups. The open functions only set `sheet`; the pop-up appears through `modals`, which
 * the caller has to render. Failures end in `onFailure` and from there in the caller's `onError`.
 * Updates run through functions that open the setup sheet on the run they started.
 */
import { useState } from 'react';
import {
  useMcRestartServer,
  useMcServerState,
  useMcSetupProgress,
  useMcStopServer,
} from '#launcher/data/minecraft.ts';
import { lazySheet } from '#launcher/kit/sheet/lazy-sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { errorText } from '#shared/result.ts';
import { McSwitchDialog } from './mc-switch-dialog.tsx';
import { DEFAULT_RAM_GB, useMaxRamGb } from './memory.ts';
import { isLegacyServer, mcPhase, neededServerVersion, setUpConfig } from './minecraft-server.ts';
import { useCopyAddress } from './use-copy-address.ts';
import { useIssueFix } from './use-issue-fix.ts';
import type { OnFailure } from './use-mc-server-start.ts';
import { exceptToldByState, useMcServerStart } from './use-mc-server-start.ts';
import { usePluginExchange } from './use-plugin-exchange.ts';
import { useServerUpdate } from './use-server-update.ts';

/**
 * The imports sit inside functions, so loading this module doesn't load the three sheets with it.
 */
const SetupSheet = lazySheet(async () => (await import('./setup/setup-sheet.tsx')).SetupSheet);
const EulaSheet = lazySheet(async () => (await import('./setup/eula-sheet.tsx')).EulaSheet);
const ServerControl = lazySheet(async () => (await import('./control/server-control.tsx')).ServerControl);

/** "run" is the setup sheet opened for a run, whose result it shows however soon that comes. */
type Sheet = 'setup' | 'run' | 'eula' | 'control';

/** A game's server on this PC: its state, all that can be done with it, and the pop-ups that this takes. */
export function useMcLocalServer(
  game: CatalogGame,
  { onError }: { onError?: (message: string) => void } = {},
) {
  const t = useT();
  // `onError` is optional; without it the message is dropped.
  const onFailure: OnFailure = (error, what) => onError?.(errorText(error, what));
  const { data: state } = useMcServerState(game.id);
  const { data: progress } = useMcSetupProgress(game.id);
  const starter = useMcServerStart(exceptToldByState(onFailure));
  const stop = useMcStopServer();
  const restart = useMcRestartServer();
  const update = useServerUpdate(game.id);
  const { exchange, pending: exchanging } = usePluginExchange(game.id);
  const [sheet, setSheet] = useState<Sheet | null>(null);

  const config = setUpConfig(state);
  const phase = mcPhase(state, progress);
  // `useMaxRamGb` is a hook and has to be called on each render, so it can't move behind a
  // condition. Until there is a config, the default memory stands in.
  const memory = {
    ramGb: config?.ramGb ?? DEFAULT_RAM_GB,
    maxRamGb: useMaxRamGb(game, state?.issue?.code === 'OUT_OF_MEMORY'),
  };

  const close = () => setSheet(null);
  const start = () => starter.requestStart(game);
  // Opens the sheet only after the update was accepted. A rejection is passed on: `migrate`
  // reports it itself, and `useIssueFix` catches it in `fix`.
  async function setUpAgain(): Promise<void> {
    await update.mutateAsync();
    // Not `setup`: a run that has already ended well by the time the sheet opens would then give
    // way to the form.
    setSheet('run');
  }
  async function stopAndUpdate(): Promise<void> {
    await exchange('server');
    setSheet('run');
  }
  // Also decides how a failed plugin is mended: with a version here the whole server is updated,
  // without one the plugin is reinstalled.
  const neededVersion = neededServerVersion(game, config);
  const issueContext = { gameName: game.name, neededVersion, ...memory };
  const migrate = () => void setUpAgain().catch((error) => onFailure(error, t('Update failed')));
  const issueFix = useIssueFix({
    game,
    memory,
    start,
    setUpAgain,
    updateServer: neededVersion ? stopAndUpdate : null,
    askForEula: () => setSheet('eula'),
    onFailure,
  });

  // Passed to both sheets as `onStart`. For the EULA sheet it runs after the consent was accepted,
  // so the start doesn't come before it.
  function closeAndStart(): void {
    close();
    void start();
  }

  return {
    state,
    config,
    progress,
    phase,
    legacy: isLegacyServer(state),
    /** For `issueCopy`. */
    issueContext,
    // Callers get no promise to wait on; they follow `starting` instead. The version that returns
    // one goes to `ServerControl` and `useIssueFix`.
    start: () => void start(),
    starting: starter.isPending,
    stop: () => stop.mutate(game.id, { onError: (error) => onFailure(error, t('Failed to stop server')) }),
    restart: () =>
      restart.mutate(game.id, { onError: (error) => onFailure(error, t('Failed to restart server')) }),
    migrate,
    migratePending: update.isPending,
    /** Stops a server that is up without asking. */
    update: () => void stopAndUpdate().catch((error) => onFailure(error, t('Update failed'))),
    updatePending: exchanging !== null,
    // Does nothing when the state has no issue at the moment of the click.
    fixIssue: () => void (state?.issue && issueFix.fix(state.issue)),
    fixPending: issueFix.isPending,
    ...useCopyAddress(),
    // The choice is made once, on opening. If the installation ends while the sheet is open, it
    // stays on `run` and shows the result.
    openSetup: () => setSheet(phase === 'installing' ? 'run' : 'setup'),
    openControl: () => setSheet('control'),
    /** To be placed once. */
    modals: (
      <>
        {(sheet === 'setup' || sheet === 'run') && (
          <SetupSheet game={game} followsRun={sheet === 'run'} onClose={close} onStart={closeAndStart} />
        )}
        {sheet === 'eula' && <EulaSheet gameId={game.id} onClose={close} onStart={closeAndStart} />}
        {sheet === 'control' && (
          <ServerControl {...{ game, issueContext }} onClose={close} onStart={start} onMigrate={migrate} />
        )}
        <McSwitchDialog {...starter.question} />
      </>
    ),
  };
}

/**
 * Derived from the hook, so components that take the server as a prop follow its return value.
 */
export type McLocalServer = ReturnType<typeof useMcLocalServer>;
