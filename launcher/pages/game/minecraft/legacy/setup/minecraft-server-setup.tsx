/*
 * Frames the older server dialog and shows the step that useLegacySetup is on. That hook owns the
 * view, error, notice and pending question, and the same setup object goes down to the steps that
 * act, so they move the dialog on by changing it. Errors and notices sit above the step, and the
 * conflict dialog stays mounted beside the body whatever the step.
 */
import { NoticeLine } from '#launcher/features/minecraft/parts/lines.tsx';
import parts from '#launcher/features/minecraft/parts/parts.module.css';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { QuietSheet, SheetBody, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { McServerConflictDialog } from '../../../modals/mc-server-conflict-dialog.tsx';
import { ReadyView } from './ready-view.tsx';
import { ChooseView, DownloadingView, EulaView, InstallPluginView } from './setup-views.tsx';
import { useLegacySetup } from './use-legacy-setup.ts';

/** The older dialog that finishes a server's setup, and then controls it. */
export function MinecraftServerSetup({ game, onClose }: { game: CatalogGame; onClose: () => void }) {
  const t = useT();
  const setup = useLegacySetup(game);
  // Only one step matches at a time; 'ready' also widens the sheet for its two columns.
  const { view, notice } = setup;
  return (
    <QuietSheet size={view === 'ready' ? 'xl' : 'm'} onEscape={onClose} onBackdrop={onClose}>
      <SheetHeader title={t('Minecraft Server — {name}', { name: game.name })} onClose={onClose} />
      <SheetBody className={parts.stack}>
        <ErrorLine>{setup.error}</ErrorLine>
        {notice && <NoticeLine text={notice} />}
        {view === 'choose' && <ChooseView setup={setup} />}
        {view === 'downloading' && <DownloadingView />}
        {view === 'eula' && <EulaView setup={setup} />}
        {view === 'install-plugin' && <InstallPluginView setup={setup} />}
        {view === 'ready' && <ReadyView setup={setup} onRemoved={onClose} />}
      </SheetBody>
      <McServerConflictDialog {...setup.question} />
    </QuietSheet>
  );
}
