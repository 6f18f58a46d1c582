/*
 * Builds a hint with a start button for a local Minecraft server that is set up but not active, to
 * be shown before going live. The hook returns null when there is nothing to offer; otherwise the
 * caller gets the text and the controls to place.
 */
import { lazy, Suspense } from 'react';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { isServerActive, setUpConfig } from '#launcher/features/minecraft/minecraft-server.ts';
import { exceptToldByState, useMcServerStart } from '#launcher/features/minecraft/use-mc-server-start.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { useLocalServerState } from './server-badge.tsx';
import { SlotAction } from './slot-action.tsx';

/**
 * lazy() needs a module with a default export, so the named one is wrapped.
 */
const McSwitchDialog = lazy(async () => ({
  default: (await import('#launcher/features/minecraft/mc-switch-dialog.tsx')).McSwitchDialog,
}));

/** Offers to start the live game's stopped server before going live. */
export function useMcGoLiveNudge(game: CatalogGame, isStreaming: boolean) {
  const t = useT();
  const state = useLocalServerState(game);
  const starter = useMcServerStart(exceptToldByState(notifyFailure));
  // Three cases need no hint: the stream already runs, no server has been set up, or the server is
  // already active. The hooks above still run in each of them.
  if (isStreaming || !setUpConfig(state) || isServerActive(state)) return null;
  const text = t('Your server is off. Start it?');
  // The dialog is part of the controls because a start request may first need an answer. If the
  // caller leaves the controls out, that question has nowhere to appear.
  return {
    text,
    controls: (
      <>
        <SlotAction
          look="secondary"
          icon="play"
          label={t('Start server')}
          title={text}
          busy={starter.isPending}
          onClick={() => starter.requestStart(game)}
        />
        <Suspense>
          <McSwitchDialog {...starter.question} />
        </Suspense>
      </>
    ),
  };
}
