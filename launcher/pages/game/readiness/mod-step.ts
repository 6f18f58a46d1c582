import type { StatusStripController } from '#launcher/features/mod-setup/use-status-strip-controller.tsx';
import type { t } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ModAuthState } from '#shared/live/session.ts';
import { modOutdatedTexts } from './live-step.ts';
import type { ReadinessCta, ReadinessStep } from './step.ts';

export type StripFacts = Pick<
  StatusStripController,
  'state' | 'status' | 'setupError' | 'isGtaV' | 'openWizard' | 'openIl2cppRepair' | 'openConflictRecovery'
>;

type Reason = 'repair' | 'baseline' | 'upstream';

function loaderTexts(translate: typeof t, reason: Reason, isGtaV: boolean) {
  if (reason === 'upstream')
    return {
      title: isGtaV ? translate('GTA Runtime out of date') : translate('Mod loader out of date'),
      detail: translate('A newer version is ready'),
    };
  if (reason === 'repair')
    return isGtaV
      ? {
          title: translate('GTA Runtime needs repair'),
          detail: translate(
            'ScriptHookV and the ASI Loader must both be present and match the last installed package.',
          ),
        }
      : {
          title: translate('Mod loader needs repair'),
          detail: translate(
            'Your mod loader is missing or was turned off — a game update may have reset it. Repairing reinstalls it.',
          ),
        };
  return isGtaV
    ? {
        title: translate('GTA Runtime update required'),
        detail: translate(
          'Your GTA Runtime was installed before version tracking was added. Update it once so Kelvori can keep ScriptHookV and the ASI Loader current.',
        ),
      }
    : {
        title: translate('Mod loader out of date'),
        detail: translate('Finish mod loader setup before launching'),
      };
}

/** A button that opens a dialog; none where there is no dialog. */
const opening = (
  open: (() => void) | undefined,
  label: string,
  look: Omit<ReadinessCta, 'label'> = {},
): ReadinessCta | undefined => open && { label, ...look, onClick: open };

/** The first row of a modded game's checklist. */
export function modStep(
  translate: typeof t,
  game: CatalogGame,
  strip: StripFacts,
  modAuthState: ModAuthState,
): ReadinessStep {
  const { state, status, setupError, isGtaV, openWizard } = strip;
  const key = 'mod';
  const wizardAt = (step: 1 | 2 | 3) => openWizard && (() => openWizard(step));
  const runWizard = (lead: 'wand' | 'spin') =>
    opening(wizardAt(1), translate('Run setup wizard'), { tone: 'secondary', lead });
  const updateMod = translate('Update mod');

  switch (state.kind) {
    case 'loading':
      return {
        key,
        state: 'busy',
        title: translate('Checking your game setup'),
        detail: translate('Looking for {name} and the mod…', { name: game.name }),
        cta: runWizard('spin'),
      };
    case 'setup': {
      if (setupError && !status)
        return {
          key,
          state: 'bad',
          title: translate("Couldn't check your setup"),
          detail: translate("The check didn't answer. The wizard can still find your game."),
          cta: runWizard('wand'),
        };
      const label = translate('Install & Set Up');
      if (!game.modFileUrl && !status?.hasMod)
        return {
          key,
          state: 'warn',
          title: translate('Mod coming soon'),
          detail: translate('The mod for this game is not out yet. Your gift events are saved.'),
          cta: { label, disabled: true },
        };
      return {
        key,
        state: 'next',
        title: translate('Install the mod'),
        detail: translate('Not installed yet'),
        cta: opening(wizardAt(1), label),
      };
    }
    case 'conflict':
      return {
        key,
        state: 'warn',
        title: translate('Mod conflict'),
        detail: translate('Another mod is using the same files. Your files are safe.'),
        cta: opening(strip.openConflictRecovery, translate('Review mod conflict'), { tone: 'warn' }),
      };
    case 'tooling-update':
      return {
        key,
        state: 'warn',
        ...loaderTexts(translate, state.reason, isGtaV),
        cta: opening(wizardAt(2), isGtaV ? translate('Update GTA Runtime') : translate('Update mod loader')),
      };
    case 'update':
      return {
        key,
        state: 'warn',
        title: translate('Update available'),
        detail: status?.modVersion
          ? state.subtitle
          : translate('v{version} is ready', { version: game.modVersion ?? '?' }),
        cta: opening(wizardAt(3), updateMod),
      };
    case 'il2cpp-repair':
      return {
        key,
        state: 'warn',
        title: translate('Game updated'),
        detail: translate('Reinstall the mod. Its first start after a game update is slow.'),
        cta: opening(strip.openIl2cppRepair, updateMod),
      };
    case 'ready':
      if (modAuthState === 'mod_outdated')
        return {
          key,
          state: 'warn',
          ...modOutdatedTexts(translate),
          cta: opening(wizardAt(3), updateMod),
        };
      return {
        key,
        state: 'done',
        title: translate('Mod installed'),
        detail: translate('v{version} · latest', { version: state.modVersion }),
      };
  }
}

/** Whether the game can be played with its mod as it is: it need not wait for an update, but for a repair. */
export function modAllowsLaunch({ state }: Pick<StripFacts, 'state'>, modAuthState: ModAuthState) {
  if (state.kind === 'conflict' || state.kind === 'il2cpp-repair') return 'no' as const;
  const hasOpenUpdate =
    state.kind === 'update' ||
    (state.kind === 'tooling-update' && state.reason === 'upstream') ||
    (state.kind === 'ready' && modAuthState === 'mod_outdated');
  return hasOpenUpdate ? ('beside' as const) : ('yes' as const);
}
