import { lazySheet } from '#launcher/kit/sheet/lazy-sheet.tsx';
import { QuietMappingWindow } from '../gift-event-editor/index.tsx';
import type { MappingWindowProps } from '../gift-event-editor/props.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import { McServerConflictDialog } from './mc-server-conflict-dialog.tsx';

const MappingShare = lazySheet(
  async () => (await import('../share-codes/share-sheet.tsx')).MappingShareModal,
);
const MappingImport = lazySheet(
  async () => (await import('../share-codes/import-sheet.tsx')).MappingImportModal,
);
const InjectionFix = lazySheet(
  async () => (await import('../injection-fix/injection-fix-modal.tsx')).InjectionFixModal,
);
const MinecraftSetup = lazySheet(
  async () => (await import('../minecraft/legacy/setup/minecraft-server-setup.tsx')).MinecraftServerSetup,
);
const MinecraftWizard = lazySheet(
  async () => (await import('../minecraft/legacy/wizard/minecraft-wizard.tsx')).MinecraftWizard,
);

interface Props {
  ctl: GamePageController;
}

function targetOf({ mappings }: GamePageController): MappingWindowProps['target'] | null {
  const { editingMapping: mapping, editInitialSection: section, newMapping } = mappings;
  if (mapping) return { mode: 'edit', mapping, section };
  return newMapping && { mode: 'new', ...newMapping };
}

function MappingDialogs({ ctl }: Props) {
  const { page, data, mappings, share } = ctl;
  const { liveGame, platform, game } = page;
  const target = targetOf(ctl);
  return (
    <>
      {target && (
        <QuietMappingWindow
          game={liveGame}
          platform={platform}
          target={target}
          mappings={data.visibleMappings}
          onNavigate={mappings.handleEditMapping}
          onAdded={mappings.showRow}
          onDelete={mappings.handleDeleteMapping}
          onOpenBannerEditor={ctl.banner.openBannerOverlayEditorAt}
          onTestEvent={mappings.handleTestCommand}
          onClose={target.mode === 'edit' ? mappings.closeEditModal : mappings.closeNewMapping}
        />
      )}
      {share.shareModalOpen && (
        <MappingShare
          gameId={game.id}
          gameName={liveGame.name}
          mappingCount={data.mappings.length}
          onClose={share.closeShareModal}
        />
      )}
      {share.importModalOpen && (
        <MappingImport
          currentGameId={game.id}
          currentMappingCount={data.mappings.length}
          onImported={share.handleImported}
          onClose={share.closeImportModal}
        />
      )}
    </>
  );
}

function ServerDialogs({ ctl }: Props) {
  const { minecraft, page } = ctl;
  return (
    <>
      {minecraft.showMcSetup && <MinecraftSetup game={page.liveGame} onClose={minecraft.closeMcSetup} />}
      {minecraft.showMcWizard && <MinecraftWizard game={page.liveGame} onClose={minecraft.closeMcWizard} />}
      <McServerConflictDialog {...minecraft.serverStart.question} />
    </>
  );
}

/** Every dialog and window that the page's panels open. */
export function GamePageModals({ ctl }: Props) {
  const { injection, page } = ctl;
  return (
    <>
      <ServerDialogs ctl={ctl} />
      <MappingDialogs ctl={ctl} />
      {injection.showInjectionModal && (
        <InjectionFix
          gameName={page.liveGame.name}
          installPath={injection.setupStatus?.installPath ?? null}
          verdict={injection.modalVerdict}
          blockedFiles={injection.modalBlockedFiles}
          gameRunning={injection.injectionState?.gameRunning === true}
          repairing={injection.injectionRepairing}
          onOpenAntivirus={injection.openAntivirusExclusions}
          onOpenSmartAppControl={injection.openSmartAppControl}
          onRepair={() => void injection.handleInjectionRepair()}
          onLaunch={ctl.launch.requestLaunch}
          onClose={injection.closeInjectionModal}
        />
      )}
    </>
  );
}
