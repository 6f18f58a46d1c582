/*
 * Shows where the game is installed and lets the user choose another copy or folder. The setup
 * status is reduced to one view, which decides the heading, the status lines and which button
 * stands out. Picking a card and locating a folder go through the same mutation, with a path for
 * the first and undefined for the second, so they share its pending state and its error line.
 */
import { useGameSetupStatus, useRescanGameSetup, useSetGameInstallDir } from '#launcher/data/setup.ts';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';
import { setupIpcErrorMessage } from '../setup-error.ts';
import type { StoreRefusals } from '../store-checks.ts';
import { installChoiceRequired } from '../store-checks.ts';
import type { CopyChoice } from './copy-choices.ts';
import { copyChoices } from './copy-choices.ts';
import { StatusCard, Step } from './parts.tsx';
import styles from './steps.module.css';

/**
 * Blocked wins over selected in both the tone and the mark, so a refused copy never looks chosen.
 * The selected card stays enabled but has no click handler, so pressing it again doesn't set the
 * same folder a second time.
 */
function CopyCard({ copy, disabled, onPick }: { copy: CopyChoice; disabled: boolean; onPick: () => void }) {
  const t = useT();
  const { path, source, title, blocked, selected } = copy;
  return (
    <button
      type="button"
      className={styles.copy}
      data-tone={blocked ? 'danger' : selected ? 'success' : undefined}
      aria-pressed={selected}
      disabled={blocked || disabled}
      onClick={selected ? undefined : onPick}
    >
      <span className={styles.mark} aria-hidden>
        {blocked ? '🚫' : selected ? '✓' : '○'}
      </span>
      <span className={styles.copyText}>
        <strong>{title}</strong>
        <code>{path}</code>
        {blocked && (
          <span className={styles.refusal}>
            {source === 'epic'
              ? t(
                  'Not supported: anti-cheat protects this Epic Games copy — use the Steam version to play with mods.',
                )
              : t(
                  'Not supported: anti-cheat protects this Game Pass copy — use the Steam version to play with mods.',
                )}
          </span>
        )}
      </span>
    </button>
  );
}

type View = 'looking' | 'failed' | 'missing' | 'choosing' | 'found';

/**
 * There is no default case, so under strict null checks a new view without words is a compile
 * error.
 */
function wordsOf(t: Translate, view: View, { name, engine }: CatalogGame): { title: string; lede?: string } {
  switch (view) {
    case 'looking':
      return { title: t('Looking for your {name} install…', { name }) };
    case 'failed':
      return { title: t("Couldn't check your game setup.") };
    case 'missing':
      return {
        title: t("We couldn't find {name}", { name }),
        lede: engineCapabilities(engine)?.steamOnly
          ? t(
              "{name} only works with the Steam version. Install it from Steam first. The Xbox app and Microsoft Store versions can't be modded.",
              { name },
            )
          : t('Install {name} first', { name }),
      };
    case 'choosing':
      return {
        title: t('Which copy of {name} do you play?', { name }),
        lede: t(
          '{name} is installed in more than one place. Pick the copy you launch — the mod is installed there.',
          { name },
        ),
      };
    case 'found':
      return { title: t('We found {name}', { name }) };
  }
}

export function Step1Locate({ game, refusals }: { game: CatalogGame; refusals: StoreRefusals }) {
  const t = useT();
  const { data: status, error, isFetching } = useGameSetupStatus(game.id);
  const rescan = useRescanGameSetup(game.id);
  // Errors of this mutation are drawn in this step, above the buttons.
  const setFolder = useSetGameInstallDir(game.id, { showsOwnErrors: true });

  // The status is looked at before the error, so if a re-check fails while an earlier status is
  // still held, the step goes on showing that status. The failed view appears only when there is
  // nothing to show at all.
  function presentView(): View {
    if (!status) return error ? 'failed' : 'looking';
    if (!status.installPath) return 'missing';
    return installChoiceRequired(status, refusals) ? 'choosing' : 'found';
  }
  const view = presentView();
  // Without an install path the view is missing and no cards are drawn, whatever else the status
  // holds.
  const copies = status?.installPath ? copyChoices(t, game.name, status, refusals) : [];
  // Every card is disabled while a folder is being set, so a second pick can't overtake the first.
  const cards = copies.map((copy) => (
    <CopyCard
      key={copy.path}
      copy={copy}
      disabled={setFolder.isPending}
      onPick={() => setFolder.mutate(copy.path)}
    />
  ));
  // Undefined variables mean the folder button started the mutation, not a card. The pending check
  // is needed too, because variables are also undefined before the first call. Picking a card
  // therefore disables the button but leaves its label at "Locate folder".
  const isPicking = setFolder.isPending && setFolder.variables === undefined;

  // The re-check button is left out while looking, as the first check is still under way. Locate
  // folder stays available in every view, and becomes the primary button when the game is missing
  // or the check has failed.
  return (
    <Step icon="folder" {...wordsOf(t, view, game)} details={cards}>
      {view === 'looking' && (
        <StatusCard
          mark="spinner"
          title={t('Checking…')}
          detail={t('This usually takes a couple of seconds.')}
        />
      )}
      {view === 'failed' && <ErrorLine>{error?.message}</ErrorLine>}
      {setFolder.error && (
        <ErrorLine>{setupIpcErrorMessage(setFolder.error, t, t('Something went wrong'))}</ErrorLine>
      )}
      <div className={styles.actions}>
        {view !== 'looking' && (
          <Button disabled={isFetching} onClick={() => void rescan()}>
            {isFetching ? t('Re-checking…') : t('Re-check')}
          </Button>
        )}
        <Button
          look={view === 'missing' || view === 'failed' ? 'primary' : 'secondary'}
          disabled={setFolder.isPending}
          onClick={() => setFolder.mutate(undefined)}
        >
          {isPicking ? t('Opening…') : t('Locate folder')}
        </Button>
      </div>
    </Step>
  );
}
