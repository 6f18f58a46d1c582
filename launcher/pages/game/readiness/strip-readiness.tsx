/*
 * Draws the setup checklist of a game played through a mod, and hosts the menu and dialogs for
 * that mod. The page controller and the strip controller supply the state; modStep, connectionStep
 * and useLiveSteps turn it into rows, which go to ReadinessView in that order. The strip's dialog
 * flag also drives the focus: when a dialog closes with nothing focused, the focus goes back into
 * the checklist.
 */
import { useEffect, useRef } from 'react';
import { useStatusStripController } from '#launcher/features/mod-setup/use-status-strip-controller.tsx';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { focusedElement, focusOn, tabStops } from '#launcher/kit/layers/focus.ts';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { useT } from '#launcher/kit/text.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import { connectionStep } from './connection-step.tsx';
import { useLiveSteps } from './live-step.ts';
import { ManageMenu } from './manage-menu.tsx';
import { hasOpenUpdate, modStep } from './mod-step.ts';
import { BodyPortal, ReadinessView, StepIconButton } from './readiness-view.tsx';

/** A dialog's work can remove the button that opened it; the checklist's next action then takes the focus. */
function useFocusAfterDialog(isDialogOpen: boolean) {
  const checklist = useRef<HTMLElement>(null);
  // Holds the flag of the previous effect run. It starts false, so a first render without a dialog
  // moves no focus.
  const wasOpen = useRef(false);
  useEffect(() => {
    // Acts only on the change from open to closed, and leaves alone a focus that has already
    // landed somewhere. With several tab stops the last one is taken.
    if (wasOpen.current && !isDialogOpen && checklist.current && !focusedElement())
      focusOn(tabStops(checklist.current).at(-1));
    wasOpen.current = isDialogOpen;
  }, [isDialogOpen]);
  return checklist;
}

/** A game that is played with a mod in its folder. */
export function StripReadiness({ ctl }: { ctl: GamePageController }) {
  const t = useT();
  const { page, connection, injection, launch, modAuth } = ctl;
  const { liveGame } = page;
  const { isConnected, obstacle, trouble } = connection;
  const strip = useStatusStripController(liveGame);
  const checklist = useFocusAfterDialog(strip.isDialogOpen);
  const menu = useMenu();
  const liveSteps = useLiveSteps(ctl);

  const name = liveGame.name;
  const cog = strip.showCog && (
    <StepIconButton label={t('Manage {name} mod', { name })} {...menu.button()}>
      <QgIcon name="gear" />
    </StepIconButton>
  );
  // The cog is set after the spread, so it wins over an `extra` from modStep; when showCog is
  // false, React draws nothing for it.
  const steps = [
    { ...modStep(t, liveGame, strip, modAuth.modAuthState), extra: cog },
    connectionStep(t, {
      name,
      isConnected,
      obstacle,
      trouble,
      canLaunch: connection.caps?.launch ?? false,
      launch,
      onFix: injection.injectionFixable ? injection.openInjectionModal : undefined,
      hasOpenUpdate: hasOpenUpdate(strip, modAuth.modAuthState),
    }),
    ...liveSteps,
  ];
  return (
    <ReadinessView ref={checklist} steps={steps}>
      {strip.showCog && menu.anchor && (
        <ManageMenu anchor={menu.anchor} name={name} strip={strip} onClose={menu.close} />
      )}
      <BodyPortal>{strip.modals}</BodyPortal>
    </ReadinessView>
  );
}
