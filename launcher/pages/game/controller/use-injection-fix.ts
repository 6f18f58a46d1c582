/*
 * Offers a repair when a game runs with its mod installed but unconnected for longer than the
 * grace period. The setup status decides whether the injection state is wanted; `causeOf` reduces
 * that state to a verdict the dialog can explain, and `useIsOverdue` supplies the timing. Opening
 * the dialog copies the cause into `shown`, and the repair works from that copy. A successful
 * repair closes the dialog, while a refused or failed one leaves it open for another try.
 */
import { useEffect, useState } from 'react';
import { useGameInstallDependencies, useGameInstallMod } from '#launcher/data/mod-changes.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import {
  isGameRunning,
  unblockMod,
  useGameSetupStatus,
  useInjectionState,
  useOpenAntivirusExclusions,
  useOpenSmartAppControl,
} from '#launcher/data/setup.ts';
import { setupStepsForGame } from '#launcher/features/mod-setup/setup-steps.ts';
import {
  isSmartAppControlBlocking,
  SMART_APP_CONTROL_VERDICT,
} from '#launcher/features/mod-setup/smart-app-control.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { InjectionState } from '#shared/games/mod-diagnostics.ts';
import type { InjectionFixProps } from '../injection-fix/props.ts';

/** How long a mod may take to load. */
const GRACE_MS = 120_000;

type Cause = Pick<InjectionFixProps, 'verdict' | 'blockedFiles'>;

function causeOf(state: InjectionState | undefined): Cause {
  // Before the state has loaded, the defaults give a null verdict, which offers no help.
  const { smartAppControl = null, blockedFiles = [], verdict = null } = state ?? {};
  // Smart App Control comes first, so it replaces whatever verdict the state carries.
  if (isSmartAppControlBlocking(smartAppControl, blockedFiles))
    return { verdict: SMART_APP_CONTROL_VERDICT, blockedFiles };
  // Other verdicts become null, and with them `injectionFixable` stays false however long the game
  // runs.
  const isKnown = verdict === 'blocked' || verdict === 'loader-disabled';
  return { verdict: isKnown ? verdict : null, blockedFiles };
}

/** Whether the game has run past the grace period; renders again at that moment. */
function useIsOverdue(gameStart: number | null): boolean {
  // Keeps the start time rather than a flag. When the game restarts, the new start differs from
  // the stored one, so the result is false in that same render without a reset.
  const [overdueStart, setOverdueStart] = useState<number | null>(null);
  useEffect(() => {
    if (gameStart === null) return;
    // A game that started 180,000 ms ago gives 120,001 - 180,000 = -59,999, which is raised to 0,
    // so the timer fires at the next opportunity.
    const waitMs = Math.max(0, gameStart + GRACE_MS + 1 - Date.now());
    const timer = setTimeout(() => setOverdueStart(gameStart), waitMs);
    return () => clearTimeout(timer);
  }, [gameStart]);
  return gameStart !== null && gameStart === overdueStart;
}

interface Options {
  game: CatalogGame;
  liveGame: CatalogGame;
  isConnected: boolean;
  showActionError: (message: string) => void;
}

/** Help for a mod that is installed, but doesn't load with its game. */
export function useInjectionFix({ game, liveGame, isConnected, showActionError }: Options) {
  const t = useT();
  const { data: setupStatus } = useGameSetupStatus(game.id);
  const isEnabled = Boolean(setupStatus?.hasMod) && !isConnected;
  const { data: injectionState } = useInjectionState(game.id, isEnabled);
  const installLoader = useGameInstallDependencies(game.id);
  const installMod = useGameInstallMod(game.id);
  const antivirus = useOpenAntivirusExclusions();
  const smartAppControl = useOpenSmartAppControl();
  const [shown, setShown] = useState<Cause | null>(null);
  const [injectionRepairing, setRepairing] = useState(false);

  const cause = causeOf(injectionState);
  // Checks `isEnabled` again, so that an answer from before the mod connected no longer counts.
  const isRunning = isEnabled && injectionState?.gameRunning === true;
  // Turns false, a missing start and 0 into null, for which no timer is set.
  const isOverdue = useIsOverdue((isRunning && injectionState?.gameStart) || null);

  async function repair(): Promise<void> {
    // Asks anew instead of relying on the state held here, as the game may have been closed since.
    // Returning without an error skips the failure notice and keeps the dialog open.
    if (await isGameRunning(game.id))
      return showActionError(t('Close {game} first, then Repair.', { game: liveGame.name }));
    await unblockMod(game.id, shown?.verdict ?? null);
    // Installs over the existing files, so that a failed repair leaves no less than it found.
    if (setupStepsForGame(liveGame).includes('runtime')) await installLoader.mutateAsync();
    // A rejected install leaves the function here, before the dialog is closed.
    await installMod.mutateAsync();
    setShown(null);
  }

  return {
    setupStatus,
    injectionState,
    injectionFixable: isOverdue && cause.verdict !== null,
    showInjectionModal: shown !== null,
    modalVerdict: shown?.verdict ?? null,
    modalBlockedFiles: shown?.blockedFiles ?? [],
    injectionRepairing,
    /** The dialog keeps the cause that it opened with. */
    openInjectionModal: () => setShown(cause),
    closeInjectionModal: () => setShown(null),
    openAntivirusExclusions: () => antivirus.mutate(),
    openSmartAppControl: () => smartAppControl.mutate(),
    async handleInjectionRepair() {
      setRepairing(true);
      try {
        await repair();
      } catch (error) {
        notifyFailure(error, t('Repair failed'));
      } finally {
        // Also runs after the early return for a running game, so the button doesn't stay busy.
        setRepairing(false);
      }
    },
  };
}
