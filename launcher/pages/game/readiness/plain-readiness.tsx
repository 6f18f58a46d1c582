/*
 * Renders the checklist of a game that the launcher can't start itself. The first row depends on
 * the engine, and the mod warning and the live row follow it. No step here carries a button, so
 * the view shows no primary one.
 */
import { useT } from '#launcher/kit/text.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import { modOutdatedStep, useLiveSteps } from './live-step.ts';
import { ReadinessView } from './readiness-view.tsx';
import type { ReadinessStep } from './step.ts';

/** A game in which there is nothing to install or to start from here. */
export function PlainReadiness({ ctl }: { ctl: GamePageController }) {
  const t = useT();
  const { engine, connection } = ctl;
  // An address of blanks alone is trimmed to an empty string, which is falsy, so the waiting text
  // without an address is used.
  const address = ctl.page.liveGame.serverOrigin?.trim();
  const liveSteps = useLiveSteps(ctl);

  function firstStep(): ReadinessStep {
    // Done without a look at the connection, because key presses go to whichever window has the
    // focus and need no mod to answer.
    if (engine.isKeyboard)
      return {
        key: 'kbd',
        state: 'done',
        title: t('No mod needed'),
        detail: t('Keys go to the focused game window'),
      };
    // Shared by the two rows below, both of which depend on the connection alone; 'next' keeps the
    // step among those left to do.
    const state = connection.isConnected ? 'done' : 'next';
    if (engine.isHttpWebhook)
      return {
        key: 'hook',
        state,
        title: t('Game server'),
        detail: connection.isConnected
          ? t("Your game's server answers")
          : address
            ? t("Waiting for your game's server at {address}", { address })
            : t("Waiting for your game's server"),
      };
    return {
      key: 'conn',
      state,
      title: t('Game connected'),
      detail: connection.isConnected ? t('Running · mod connected') : t('Launch your game to connect'),
    };
  }
  return <ReadinessView steps={[firstStep(), ...modOutdatedStep(ctl, t), ...liveSteps]} />;
}
