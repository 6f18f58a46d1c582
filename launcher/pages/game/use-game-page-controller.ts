/*
 * Joins the hooks behind one game's page into a single object for the page to read. The game data
 * is loaded first, and its liveGame feeds most of the later hooks, along with one shared command
 * sender and one shared error reporter. The order of the calls matters, because results flow
 * downwards: keyboard into mappings, mappings into share, modAuth into live, and the connection
 * into launch and injection.
 */
import { useState } from 'react';
import { useSendGameCommand } from '#launcher/data/games.ts';
import { useAddFlow } from '#launcher/features/catalogue/add-flow.ts';
import { useLaunchStatus } from '#launcher/features/mod-setup/use-launch-status.ts';
import { useActionError } from '#launcher/kit/toast/use-action-error.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { useBannerOverlayControls } from './banner-card/use-banner-controls.ts';
import { gamePageEngine } from './controller/engine.ts';
import { useCommandTester } from './controller/use-command-tester.ts';
import { useGameConnectionState } from './controller/use-game-connection-state.ts';
import { useGamePageData } from './controller/use-game-page-data.ts';
import { useInjectionFix } from './controller/use-injection-fix.ts';
import { useLiveControls } from './controller/use-live-controls.ts';
import { useMappingShare } from './controller/use-mapping-share.ts';
import { useMinecraftControls } from './controller/use-minecraft-controls.ts';
import { useModAuth } from './controller/use-mod-auth.ts';
import { useRobloxLink } from './controller/use-roblox-link.ts';
import { useKeyboardSettings } from './events/use-keyboard-settings.ts';
import { useMappingsController } from './events/use-mappings-controller.ts';

export interface GamePageInput {
  game: CatalogGame;
  isInLibrary: boolean;
  handle: string | null;
  platform: LivePlatform;
  onBack: () => void;
  onAdd: (game: CatalogGame) => Promise<void>;
  onOpenBannerOverlay: (game: CatalogGame, cardId?: string) => void;
}

/** The page's input, with the state of its banner and its add button. */
function usePageFacts(input: GamePageInput, liveGame: CatalogGame) {
  // The add flow gets the game as the caller passed it, not liveGame, and the same object's id is
  // what the adding flag is looked up by.
  const { game, onAdd } = input;
  // Keeps the URL that failed, not a plain flag, so that a later banner with another URL can be
  // told apart from it.
  const [failedBannerUrl, markBannerFailed] = useState<string>();
  const { adding, add } = useAddFlow(onAdd, 'toast');
  // The input is spread first, so a computed field wins over an input of the same name.
  // Maintenance can be told by either of two fields: a releaseStatus of 'maintenance' is enough,
  // and so is a state of 'locked:maintenance'.
  return {
    ...input,
    liveGame,
    isMaintenance: liveGame.releaseStatus === 'maintenance' || liveGame.state === 'locked:maintenance',
    failedBannerUrl,
    markBannerFailed,
    adding: adding.has(game.id),
    handleAdd: () => add(game),
  };
}

/** All state and actions of the game page. */
export function useGamePageController(input: GamePageInput) {
  const { game, platform } = input;
  const engine = gamePageEngine(game);
  const data = useGamePageData(game, platform);
  const { liveGame } = data;
  const page = usePageFacts(input, liveGame);
  const errors = useActionError();
  const { showActionError } = errors;
  const sendGameCommand = useSendGameCommand().mutateAsync;
  // Only visible mappings count as events here, whereas the share hook below gets the full list of
  // mappings.
  const keyboard = useKeyboardSettings({ game, platform, hasEvents: data.visibleMappings.length > 0 });
  const mappings = useMappingsController({
    game,
    liveGame,
    platform,
    commandsById: data.commandsById,
    audioUploadsById: data.audioUploadsById,
    isKeyboard: engine.isKeyboard,
    keyboard,
    sendGameCommand,
    showActionError,
  });
  // Has to follow the mappings controller, whose showRows it is given.
  const share = useMappingShare(data.mappings, mappings.showRows);
  const modAuth = useModAuth(game);
  // The live controls get modAuth's own setter, so both hooks work on one auth state instead of
  // each keeping a copy.
  const onModAuthState = modAuth.setModAuthState;
  const live = useLiveControls({ gameId: game.id, onModAuthState });
  const minecraft = useMinecraftControls({ game, liveGame });
  const connection = useGameConnectionState(liveGame);
  const roblox = useRobloxLink({ game, liveGame, isRoblox: engine.isRoblox, showActionError });
  const commands = useCommandTester({ game, liveGame, commands: data.commands, sendGameCommand });
  const { isConnected } = connection;
  const launch = useLaunchStatus(liveGame, isConnected, showActionError);
  const injection = useInjectionFix({ game, liveGame, isConnected, showActionError });
  const { onOpenBannerOverlay } = input;
  // The data is spread first, so that game, showActionError and onOpenBannerOverlay can't be
  // replaced by a data field of the same name.
  const banner = useBannerOverlayControls({ ...data, game, showActionError, onOpenBannerOverlay });
  return {
    page,
    banner,
    engine,
    data,
    errors,
    keyboard,
    mappings,
    share,
    modAuth,
    live,
    minecraft,
    connection,
    roblox,
    commands,
    launch,
    injection,
  };
}

/**
 * Derived from the hook's result, so a field added there reaches the users of this type without a
 * second declaration.
 */
export type GamePageController = ReturnType<typeof useGamePageController>;
