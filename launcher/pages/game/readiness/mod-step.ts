/*
 * Turns the state of a mod's installation into the first row of the checklist, with texts and
 * mostly one button that leads to the wizard or a recovery. `modStep` picks the row by the kind of
 * state, and the small helpers above it choose the wording. `hasOpenUpdate` tells the connection
 * step when this row holds an update that needn't stop a launch. The two must agree: the states it
 * names are ones in which `modStep` returns an open row with an update button.
 */
import type { StatusStripController } from '#launcher/features/mod-setup/use-status-strip-controller.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { GameSetupState } from '#shared/games/game-setup.ts';
import type { ModAuthState } from '#shared/live/session.ts';
import { modOutdatedTexts } from './live-step.ts';
import type { ReadinessCta, ReadinessStep } from './step.ts';

/**
 * Only the members that are read here, so a caller can pass a small object instead of the whole
 * controller.
 */
export type StripFacts = Pick<
  StatusStripController,
  'state' | 'status' | 'setupError' | 'isGtaV' | 'openWizard' | 'openIl2cppRepair' | 'openConflictRecovery'
>;

type Reason = 'repair' | 'baseline' | 'upstream';

/**
 * The reason is tested first and the game second. 'baseline' has no test of its own but is what
 * remains at the end, so a newly added reason would get its texts unless it is handled before.
 */
function loaderTexts(t: Translate, reason: Reason, isGtaV: boolean) {
  if (reason === 'upstream')
    return {
      title: isGtaV ? t('GTA Runtime out of date') : t('Mod loader out of date'),
      detail: t('A newer version is ready'),
    };
  if (reason === 'repair')
    return isGtaV
      ? {
          title: t('GTA Runtime needs repair'),
          detail: t(
            'ScriptHookV and the ASI Loader must both be present and match the last installed package.',
          ),
        }
      : {
          title: t('Mod loader needs repair'),
          detail: t(
            'Your mod loader is missing or was turned off — a game update may have reset it. Repairing reinstalls it.',
          ),
        };
  return isGtaV
    ? {
        title: t('GTA Runtime update required'),
        detail: t(
          'Your GTA Runtime was installed before version tracking was added. Update it once so Kelvori can keep ScriptHookV and the ASI Loader current.',
        ),
      }
    : {
        title: t('Mod loader out of date'),
        detail: t('Finish mod loader setup before launching'),
      };
}

/**
 * Tells a fresh game from one with remains of a mod. No status, or nothing left behind, reads as
 * not installed. With `modLeftBehind` set and no `installPath`, the game itself wasn't found; with
 * a path, `modSourceHash` decides between damaged files and a mod that was never installed.
 */
function setupDetail(t: Translate, { name }: CatalogGame, status: GameSetupState | undefined): string {
  if (!status?.modLeftBehind) return t('Not installed yet');
  if (!status.installPath) return t("{name} wasn't found, but its mod is still in the game folder", { name });
  // Without a mod's address only its loader was installed so far.
  return status.modSourceHash
    ? t('One or more runtime files are missing or no longer match the installed release.')
    : t('Not installed yet');
}

/**
 * The type of `look` leaves out `label`, and `onClick` comes after the spread, so a look can't
 * replace either of them.
 */
const opening = (
  onClick: () => void,
  label: string,
  look: Omit<ReadinessCta, 'label'> = {},
): ReadinessCta => ({ label, ...look, onClick });

/** The first row of a modded game's checklist. */
export function modStep(
  t: Translate,
  game: CatalogGame,
  strip: StripFacts,
  modAuthState: ModAuthState,
): ReadinessStep {
  const { state, status, setupError, isGtaV, openWizard } = strip;
  const key = 'mod';
  // Returns a handler and opens nothing yet. Below, step 1 is used for the setup, 2 for the loader
  // and 3 for the mod itself.
  const wizardAt = (step: 1 | 2 | 3) => () => openWizard(step);
  // The same button serves two rows: with 'spin' the view shows it as busy during the check, and
  // with 'wand' it is the way on after a failed check.
  const runWizard = (lead: 'wand' | 'spin') =>
    opening(wizardAt(1), t('Run setup wizard'), { tone: 'secondary', lead });
  const updateMod = t('Update mod');

  // Each case returns and there is no default, so under strict null checks the compiler reports a
  // kind of state that has no case here.
  switch (state.kind) {
    case 'loading':
      return {
        key,
        state: 'busy',
        title: t('Checking your game setup'),
        detail: t('Looking for {name} and the mod…', { name: game.name }),
        cta: runWizard('spin'),
      };
    case 'setup': {
      // An error counts only while there is no status. If a status is known, the row is built from
      // that instead.
      if (setupError && !status)
        return {
          key,
          state: 'bad',
          title: t("Couldn't check your setup"),
          detail: t("The check didn't answer. The wizard can still find your game."),
          cta: runWizard('wand'),
        };
      const label = t('Install & Set Up');
      // Nothing can be installed when the catalogue has no file and the status doesn't report a
      // mod; an undefined status counts as no mod. The button keeps its usual label but is
      // disabled.
      if (!game.modFileUrl && !status?.hasMod)
        return {
          key,
          state: 'warn',
          title: t('Mod coming soon'),
          detail: t('The mod for this game is not out yet. Your gift events are saved.'),
          cta: { label, disabled: true },
        };
      return {
        key,
        state: 'next',
        title: t('Install the mod'),
        detail: setupDetail(t, game, status),
        cta: opening(wizardAt(1), label),
      };
    }
    case 'conflict':
      return {
        key,
        state: 'warn',
        title: t('Mod conflict'),
        detail: t('Another mod is using the same files. Your files are safe.'),
        cta: opening(strip.openConflictRecovery, t('Review mod conflict'), { tone: 'warn' }),
      };
    // All reasons share the button to step 2 of the wizard; only the title and detail differ. Of
    // them, just 'upstream' counts as an open update in `hasOpenUpdate`.
    case 'tooling-update':
      return {
        key,
        state: 'warn',
        ...loaderTexts(t, state.reason, isGtaV),
        cta: opening(wizardAt(2), isGtaV ? t('Update GTA Runtime') : t('Update mod loader')),
      };
    // The subtitle is used only when the installed version is known. Otherwise the catalogue's
    // version fills in: `modVersion` '2.0' gives "v2.0 is ready", and a missing one gives a
    // question mark.
    case 'update':
      return {
        key,
        state: 'warn',
        title: t('Update available'),
        detail: status?.modVersion
          ? state.subtitle
          : t('v{version} is ready', { version: game.modVersion ?? '?' }),
        cta: opening(wizardAt(3), updateMod),
      };
    case 'il2cpp-repair':
      return {
        key,
        state: 'warn',
        title: t('Game updated'),
        detail: t('Reinstall the mod. Its first start after a game update is slow.'),
        cta: opening(strip.openIl2cppRepair, updateMod),
      };
    case 'ready':
      // An installed mod that is too old for signed commands is shown as an update and not as
      // done. `hasOpenUpdate` tests the same pair of conditions, so the launch stays available
      // beside it.
      if (modAuthState === 'mod_outdated')
        return {
          key,
          state: 'warn',
          ...modOutdatedTexts(t),
          cta: opening(wizardAt(3), updateMod),
        };
      return {
        key,
        state: 'done',
        title: t('Mod installed'),
        detail: t('v{version} · latest', { version: state.modVersion }),
      };
  }
}

/** A pending update still allows a launch, beside the update button. */
export const hasOpenUpdate = ({ state }: Pick<StripFacts, 'state'>, modAuthState: ModAuthState): boolean =>
  state.kind === 'update' ||
  (state.kind === 'tooling-update' && state.reason === 'upstream') ||
  (state.kind === 'ready' && modAuthState === 'mod_outdated');
