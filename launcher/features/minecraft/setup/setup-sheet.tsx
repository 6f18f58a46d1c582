/*
 * Switches one sheet between the setup form and the progress of a run. Submitting or retrying goes
 * through `launch`, which moves to the run once the request is accepted and otherwise leaves its
 * error in the current view. An unfinished run takes the sheet over by itself, wherever it was
 * started.
 */
import { useState } from 'react';
import {
  useMcServerState,
  useMcSetupPlan,
  useMcSetupProgress,
  useMcSetupV2,
} from '#launcher/data/minecraft.ts';
import { QuietSheet } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { isLegacyServer } from '../minecraft-server.ts';
import { useAttempt } from '../use-attempt.ts';
import { useServerUpdate } from '../use-server-update.ts';
import { SetupFormView } from './setup-form-view.tsx';
import { SetupProgressView } from './setup-progress-view.tsx';
import type { SetupChoices } from './use-setup-form.ts';
import { useSetupForm } from './use-setup-form.ts';

interface Props {
  game: CatalogGame;
  /** Opened for a run, which may have ended by now. */
  followsRun: boolean;
  onClose: () => void;
  onStart: () => void;
}

/** The form for a new server, then its run. The run lives in the main process: closing doesn't stop it. */
export function SetupSheet({ game, followsRun, onClose, onStart }: Props) {
  const t = useT();
  const planQuery = useMcSetupPlan(game.id);
  const { data: progress } = useMcSetupProgress(game.id);
  const { data: state } = useMcServerState(game.id);
  const stored = state?.config ?? null;
  const form = useSetupForm(planQuery.data, stored);
  const setup = useMcSetupV2();
  const update = useServerUpdate(game.id);
  const { error, attempt } = useAttempt();

  // Null means that nobody has chosen a view yet, so the run's own state decides.
  const [wanted, setWanted] = useState<'run' | 'form' | null>(followsRun ? 'run' : null);
  // Sets state during render, which React answers by rendering again at once. The `wanted !==
  // 'run'` check is what ends that loop.
  if (progress && !progress.done && wanted !== 'run') setWanted('run');
  // With no view chosen, a finished run shows only if it failed; after a success the form comes
  // up. Without any progress it is the form in each case.
  const showsRun = progress && (wanted ? wanted === 'run' : progress.error);

  async function launch(run: () => Promise<unknown>): Promise<void> {
    if (await attempt(t('Setup failed'), run)) setWanted('run');
  }
  const submit = (choices: SetupChoices) =>
    void launch(() => setup.mutateAsync({ ...choices, gameId: game.id }));
  const edit = () => setWanted('form');

  function retry(): void {
    // `setup.variables` holds what this sheet last sent, so a retry repeats it unchanged. A legacy
    // server, or a run started elsewhere, goes through the update if there is a stored config.
    // With neither, the streamer is taken to the form.
    if (setup.variables && !isLegacyServer(state)) submit(setup.variables);
    else if (stored) void launch(update.mutateAsync);
    else edit();
  }

  const isBusy = setup.isPending || update.isPending;
  // Escape is off only while the form waits for its answer. A run can be left at any time.
  return (
    <QuietSheet size="m" onEscape={isBusy && !showsRun ? undefined : onClose}>
      {showsRun ? (
        <SetupProgressView
          {...{ progress, onStart, onClose }}
          gameName={game.name}
          plan={planQuery.data}
          retrying={isBusy}
          refusal={error}
          onRetry={retry}
          onEdit={isLegacyServer(state) ? undefined : edit}
        />
      ) : (
        <SetupFormView
          {...{ game, planQuery, form, error }}
          submitting={isBusy}
          onSubmit={submit}
          onCancel={onClose}
        />
      )}
    </QuietSheet>
  );
}
