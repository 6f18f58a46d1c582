import { useEffect, useEffectEvent } from 'react';
import { useActionErrorToast } from '#launcher/kit/toast/use-action-error.ts';
import { QuietGamePage } from './quiet-game-page.tsx';
import type { GamePageInput } from './use-game-page-controller.ts';
import { useGamePageController } from './use-game-page-controller.ts';

export interface GameInfoPageProps extends GamePageInput {
  onRemove: (gameId: string) => Promise<unknown>;
  /** Opens the editor of a new gift event once. */
  openNewMapping?: boolean;
  onNewMappingOpened?: () => void;
}

/** The page of a game in the streamer's library. */
export function GameInfoPage({ onRemove, openNewMapping, onNewMappingOpened, ...input }: GameInfoPageProps) {
  const ctl = useGamePageController(input);
  useActionErrorToast(ctl.errors);
  const openEditor = useEffectEvent(() => {
    ctl.mappings.openNewMapping();
    onNewMappingOpened?.();
  });
  useEffect(() => {
    if (openNewMapping) openEditor();
  }, [openNewMapping]);
  return <QuietGamePage ctl={ctl} onRemove={onRemove} />;
}
