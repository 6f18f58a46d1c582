/*
 * Maps each named slot of the game page to the component that fills it, and declares the props
 * that the slot hands over. Code that hosts a slot looks it up here by name and must allow for
 * undefined, since the type makes every slot optional. Some components are imported together with
 * this module; those wrapped in lazySheet sit behind a dynamic import, which runs only when their
 * loader is called.
 */
import type { ComponentType } from 'react';
import { lazySheet } from '#launcher/kit/sheet/lazy-sheet.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { BannerOverlayCard } from './banner-card/banner-card.tsx';
import { QuietMappingWindow } from './gift-event-editor/index.tsx';
import { LiveActivityColumn } from './live-console/activity-column.tsx';
import { LiveConsole } from './live-console/live-console.tsx';
import { MinecraftReadiness } from './minecraft/readiness/minecraft-readiness.tsx';
import { RemoteMinecraftReadiness } from './minecraft/readiness/remote-readiness.tsx';
import type { GamePageController } from './use-game-page-controller.ts';

/** Which part of a gift event the editor shows first. */
export type EventSection = 'trigger' | 'event' | 'audio';
/**
 * The values that the LiveActivity slot can pass to onView.
 */
export type PanelView = 'gifts' | 'activity';

export interface MappingWindowProps {
  game: CatalogGame;
  platform: LivePlatform;
  /**
   * `mode` tells the two apart: only "edit" has a mapping and a section, while "new" has a command
   * and params, either of which may be null.
   */
  target:
    | { mode: 'edit'; mapping: TriggerMapping; section: EventSection }
    | { mode: 'new'; commandId: string | null; params: Record<string, string> | null };
  /** What Back and Next go through. */
  mappings: readonly TriggerMapping[];
  onNavigate: (mapping: TriggerMapping, section: EventSection) => void;
  onDelete: (mappingId: string) => Promise<void>;
  onOpenBannerEditor: (cardId?: string) => void;
  /**
   * The promise resolves to an object with `ok`, so a caller must check that flag and not take a
   * resolved promise for success.
   */
  onTestEvent: (commandId: string, params: string | null) => Promise<{ ok: boolean; message: string }>;
  onClose: () => void;
}

export interface InjectionFixProps {
  gameName: string;
  installPath: string | null;
  verdict: 'blocked' | 'loader-disabled' | 'smart-app-control' | null;
  blockedFiles: readonly string[];
  gameRunning: boolean;
  repairing: boolean;
  onOpenAntivirus: () => void;
  onOpenSmartAppControl: () => void;
  onRepair: () => void;
  onLaunch: () => void;
  onClose: () => void;
}

interface OfGame {
  game: CatalogGame;
  onClose: () => void;
}
interface OfPage {
  ctl: GamePageController;
}

/**
 * The keys are the slot names and the values their props. `slots` is typed from this, so a
 * component whose props don't fit fails type checking, but a key without a component doesn't.
 */
interface Slots {
  MappingWindow: MappingWindowProps;
  MappingShare: { gameId: string; gameName: string; mappingCount: number; onClose: () => void };
  /**
   * Has to fit the props of MappingImportModal, which are declared separately: a prop renamed here
   * must be renamed there too.
   */
  MappingImport: {
    currentGameId: string;
    currentMappingCount: number;
    onImported: (gameId: string, mappingIds: readonly string[]) => void;
    onClose: () => void;
  };
  InjectionFix: InjectionFixProps;
  LiveConsole: OfPage;
  LiveActivity: OfPage & { onView: (view: PanelView) => void };
  BannerCard: { ctl: GamePageController };
  MinecraftSetup: OfGame;
  MinecraftWizard: OfGame;
  MinecraftReadiness: { ctl: GamePageController };
  RemoteMinecraftReadiness: { ctl: GamePageController };
}

/** Components that the page hosts. An empty slot leaves no gap, and the buttons that would open it aren't rendered. */
export const slots: { readonly [K in keyof Slots]?: ComponentType<Slots[K]> } = {
  InjectionFix: lazySheet(
    async () => (await import('./injection-fix/injection-fix-modal.tsx')).InjectionFixModal,
  ),
  BannerCard: BannerOverlayCard,
  MappingWindow: QuietMappingWindow,
  MappingShare: lazySheet(async () => (await import('./share-codes/share-sheet.tsx')).MappingShareModal),
  MappingImport: lazySheet(async () => (await import('./share-codes/import-sheet.tsx')).MappingImportModal),
  LiveConsole,
  LiveActivity: LiveActivityColumn,
  MinecraftReadiness,
  RemoteMinecraftReadiness,
  MinecraftSetup: lazySheet(
    async () => (await import('./minecraft/legacy/setup/minecraft-server-setup.tsx')).MinecraftServerSetup,
  ),
  MinecraftWizard: lazySheet(
    async () => (await import('./minecraft/legacy/wizard/minecraft-wizard.tsx')).MinecraftWizard,
  ),
};
