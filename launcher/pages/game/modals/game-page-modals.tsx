import type { MappingWindowProps } from '../slots.ts';
import { slots } from '../slots.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import { McServerConflictDialog } from './mc-server-conflict-dialog.tsx';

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
  const { MappingWindow, MappingShare, MappingImport } = slots;
  const target = targetOf(ctl);
  return (
    <>
      {MappingWindow && target && (
        <MappingWindow
          game={liveGame}
          platform={platform}
          target={target}
          mappings={data.visibleMappings}
          onNavigate={mappings.handleEditMapping}
          onDelete={mappings.handleDeleteMapping}
          onOpenBannerEditor={ctl.banner.openBannerOverlayEditorAt}
          onTestEvent={mappings.handleTestCommand}
          onClose={target.mode === 'edit' ? mappings.closeEditModal : mappings.closeNewMapping}
        />
      )}
      {MappingShare && share.shareModalOpen && (
        <MappingShare
          gameId={game.id}
          gameName={liveGame.name}
          mappingCount={data.mappings.length}
          onClose={share.closeShareModal}
        />
      )}
      {MappingImport && share.importModalOpen && (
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
  const { MinecraftSetup, MinecraftWizard } = slots;
  return (
    <>
      {MinecraftSetup && minecraft.showMcSetup && (
        <MinecraftSetup game={page.liveGame} onClose={minecraft.closeMcSetup} />
      )}
      {MinecraftWizard && minecraft.showMcWizard && (
        <MinecraftWizard game={page.liveGame} onClose={minecraft.closeMcWizard} />
      )}
      <McServerConflictDialog {...minecraft.serverStart.question} />
    </>
  );
}

/** Every dialog and window that the page's panels open. */
export function GamePageModals({ ctl }: Props) {
  const { injection, page } = ctl;
  const { InjectionFix } = slots;
  return (
    <>
      <ServerDialogs ctl={ctl} />
      <MappingDialogs ctl={ctl} />
      {InjectionFix && injection.showInjectionModal && (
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
