import { useEffect, useEffectEvent } from 'react';
import { useActionErrorToast } from '#launcher/kit/toast/use-action-error.ts';
import { QuietGamePage } from './quiet-game-page.tsx';
import type { GamePageInput } from './use-game-page-controller.ts';
import { useGamePageController } from './use-game-page-controller.ts';

export interface GameInfoPageProps extends GamePageInput {
  onRemove: (gameId: string) => void;
  /** Opens the editor of a new gift event once. */
  openNewMapping?: boolean;
  onNewMappingOpened?: () => void;
}

function OwnedGamePage({ onRemove, openNewMapping, onNewMappingOpened, ...input }: GameInfoPageProps) {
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

/** A game of the streamer's library: its gift events, its mod, and what happens live. Each game starts afresh. */
export const GameInfoPage = (props: GameInfoPageProps) => <OwnedGamePage key={props.game.id} {...props} />;
