/*
 * Draws the wizard's mod loader step: the step title, an explanation, an optional note about a
 * conflicting loader, and the install controls. The state arrives already worked out. An error
 * gets its card from failedCard, which needs the install, and the other states go through cardOf,
 * which only picks texts and marks. The button text is chosen separately from the card, because a
 * GTA game whose loader needs work is offered an update in states where other games read Install
 * or Retry.
 */
import { commaList } from '#launcher/kit/format.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { gtaProfileForGame, runtimeCopyForGame } from '#shared/games/game-identity.ts';
import type { GameSetupState } from '#shared/games/game-setup.ts';
import type { LoaderFlags, RuntimeCardState } from './card-states.ts';
import { loaderNeedsWork } from './card-states.ts';
import { failedCard } from './failed-card.ts';
import type { Card, Install } from './parts.tsx';
import { InstallControls, InstallNotice, Step } from './parts.tsx';

interface Loader {
  name: string;
  addons: string;
  isGtaV: boolean;
  /** The streamer installed it themselves. */
  isShared: boolean;
}

/**
 * An error is left out since its card depends on the failed install, which cardOf is not given.
 */
type CalmState = Exclude<RuntimeCardState, 'error'>;

/**
 * There is no default branch, so under strict type checks a state added to RuntimeCardState won't
 * compile until it gets a card here. Only the done card looks at isShared; isGtaV changes the
 * wording of repair and baseline alone.
 */
function cardOf(t: Translate, state: CalmState, { name, addons, isGtaV, isShared }: Loader): Card {
  switch (state) {
    case 'installing':
      return {
        mark: 'spinner',
        title: t('Installing mod loader…'),
        detail: t('Hang tight — closing this window now could leave the mod loader half-installed.'),
      };
    case 'repair':
      return {
        mark: 'puzzle',
        tone: 'danger',
        title: isGtaV ? t('GTA Runtime needs repair') : t('Mod loader needs repair'),
        detail: isGtaV
          ? t('ScriptHookV and the ASI Loader must both be present and match the last installed package.')
          : t('One or more runtime files are missing or no longer match the installed release.'),
      };
    case 'baseline':
      return {
        mark: 'puzzle',
        title: isGtaV ? t('GTA Runtime update required') : t('Finish mod loader setup'),
        detail: isGtaV
          ? t(
              'Your GTA Runtime was installed before version tracking was added. Update it once so Kelvori can keep ScriptHookV and the ASI Loader current.',
            )
          : t(
              "The runtime is present but hasn't been recorded by Kelvori yet. Install it once so future updates and repairs are tracked safely.",
            ),
      };
    case 'update':
      return {
        mark: 'up',
        title: t('Mod loader update available'),
        detail: t('A newer release is available — re-install to pick it up.'),
      };
    case 'done':
      return {
        mark: 'check',
        tone: 'success',
        title: isShared ? t('{name} already on your system', { name }) : t('Mod loader is up to date'),
        detail: isShared
          ? t("We'll use your existing {name} — your other {addons} are left alone.", { name, addons })
          : t('You can move on to the next step.'),
      };
    case 'idle':
      return {
        mark: 'puzzle',
        title: t('Ready to install'),
        detail: t("We'll fetch the latest release and extract it."),
      };
  }
}

/**
 * Also serves as the dialog title in the classic frame, so it depends on the game alone. The step
 * below replaces it with the update label while a GTA loader needs work.
 */
export function runtimeStepTitle(t: Translate, game: CatalogGame): string {
  const runtime = runtimeCopyForGame(game);
  return runtime ? t('Install mod loader ({name})', { name: runtime.name }) : t('Install mod loader');
}

interface Props {
  game: CatalogGame;
  status: GameSetupState | undefined;
  depUpdate: LoaderFlags;
  state: RuntimeCardState;
  install: Install;
}

export function Step2InstallDependencies({ game, status, depUpdate, state, install }: Props) {
  const t = useT();
  const runtime = runtimeCopyForGame(game);
  // A game without runtime copy falls back to the generic words. Its details stay undefined, which
  // makes the lede below use the sentence built around the name.
  const { name = t('the mod loader'), addons = t('mods'), details } = runtime ?? {};
  const isGtaV = gtaProfileForGame(game) === 'gta-v';
  const updateLabel = isGtaV ? t('Update GTA Runtime') : t('Update mod loader');
  const isGtaUpdate = game.engine === 'gta' && loaderNeedsWork(depUpdate);

  // The order decides. Done and installing come first, so a finished or running install is never
  // labelled as an update. The GTA check precedes the error check, so a failed GTA update keeps
  // its update label, whereas another game in the error state reads Retry. Idle, repair and
  // baseline end up as Install mod loader for games that aren't GTA.
  function label(): string | null {
    if (state === 'done') return null;
    if (state === 'installing') return t('Installing…');
    if (isGtaUpdate || state === 'update') return updateLabel;
    return state === 'error' ? t('Retry') : t('Install mod loader');
  }

  // Only the first upcoming conflict is announced, with all its paths joined into one list.
  const upcoming = status?.conflicts.find(({ severity }) => severity === 'upcoming');
  // Compared with false on purpose: while the status is still undefined, the loader must not be
  // described as the streamer's own.
  const isShared = status?.runtimeManagedByUs === false;
  const card =
    state === 'error' ? failedCard(t, install) : cardOf(t, state, { name, addons, isGtaV, isShared });
  return (
    <Step
      icon="puzzle"
      title={isGtaUpdate ? updateLabel : runtimeStepTitle(t, game)}
      lede={
        details ??
        t(
          "{name} is the modding framework this game needs. We'll download the correct release for this game and extract it into your game folder.",
          { name },
        )
      }
      details={
        upcoming && (
          <InstallNotice kind="info" title={t('Another mod loader is installed')}>
            {t(
              "After the install you'll be asked to set {file} aside, since both would load the same mods. Nothing is deleted.",
              { file: commaList(upcoming.paths) },
            )}
          </InstallNotice>
        )
      }
    >
      <InstallControls card={card} install={install} label={label()} />
    </Step>
  );
}
