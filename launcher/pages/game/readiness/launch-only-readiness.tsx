/*
 * Renders the checklist of a game that runs in its own window: the window's row, a warning if the
 * mod is outdated, and the row about live gifts. `windowStep` returns only what changes with the
 * state, and the key and title are added once for all its results.
 */
import { useT } from '#launcher/kit/text.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import { launchCta, launchingCta, relaunchCta } from './connection-step.tsx';
import { modOutdatedStep, useLiveSteps } from './live-step.ts';
import { ReadinessView } from './readiness-view.tsx';
import type { ReadinessStep } from './step.ts';

/** A web game, which needs nothing but its window. */
export function LaunchOnlyReadiness({ ctl }: { ctl: GamePageController }) {
  const t = useT();
  const { page, connection, launch } = ctl;
  const { name } = page.liveGame;
  const liveSteps = useLiveSteps(ctl);

  // The first fact that applies decides. An obstacle hides even an open window, and the state of
  // the launch counts only while the game isn't connected.
  function windowStep(): Omit<ReadinessStep, 'key' | 'title'> {
    if (connection.obstacle) return { state: 'warn', detail: connection.obstacle };
    if (connection.isConnected) return { state: 'done', detail: t('Game window open') };
    if (launch.isPending)
      return { state: 'busy', detail: t('Starting {name}…', { name }), cta: launchingCta(t) };
    if (launch.awaitingConnect)
      return {
        state: 'busy',
        detail: t('Waiting for {name} to connect · up to 90 s', { name }),
        cta: relaunchCta(t, name, launch.requestLaunch),
      };
    // The spread comes first so that `disabled` and `title` are added to the shared launch button.
    // While a launch isn't ready, the button stays visible but disabled and gives the reason in
    // its title.
    return {
      state: 'next',
      detail: t('Opens {name} in its own window', { name }),
      cta: {
        ...launchCta(t, name, launch.requestLaunch),
        disabled: !launch.ready,
        title: launch.disabledReason ?? undefined,
      },
    };
  }
  const steps = [
    { key: 'window', title: t('Game window'), ...windowStep() },
    ...modOutdatedStep(ctl, t),
    ...liveSteps,
  ];
  return <ReadinessView steps={steps} />;
}
