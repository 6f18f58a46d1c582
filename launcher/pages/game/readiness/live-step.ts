/*
 * Supplies the rows that several checklists share: where the stream's gifts go, and a warning
 * about an outdated mod. Both come as arrays, so that callers can spread them among their own
 * steps even when there is no row. None of these rows has a button.
 */
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import type { ReadinessStep } from './step.ts';

/** Whether the stream's gifts go to this game. */
export function useLiveSteps({ page }: Pick<GamePageController, 'page'>): ReadinessStep[] {
  const t = useT();
  const { liveGame, live, isRouted, isSwitching, switchError } = useLiveGame();
  const key = 'live-game';
  const inSession = live.state !== 'disconnected';
  // A missing route matters only during a session. While disconnected, `isRouted` false still
  // gives `isUnrouted` false, and a picked game counts as done.
  const isUnrouted = inSession && !isRouted;

  // During a session, being the picked game isn't enough: the gifts must be routed too.
  if (liveGame?.id === page.game.id && !isUnrouted) {
    const detail = inSession ? t("Gifts fire here while you're LIVE") : t('Gifts fire here when you go LIVE');
    return [{ key, state: 'done', title: t('Picked for LIVE'), detail }];
  }
  const title = t('Pick for LIVE');
  // The order matters: a switch in progress hides an earlier error, and an error hides the warning
  // about the missing route.
  if (isSwitching) return [{ key, state: 'busy', title, detail: t('Switching...') }];
  if (switchError) return [{ key, state: 'bad', title, detail: t('Failed to switch game') }];
  if (isUnrouted) return [{ key, state: 'warn', title, detail: t("Not picked: gifts won't go anywhere") }];
  // If there is a live game at this point, it is another one: this page's game has returned above,
  // either as done or as unrouted.
  const detail = liveGame ? t('Gifts go to {game}', { game: liveGame.name }) : t('No live game yet');
  return [{ key, state: 'next', title, detail }];
}

export const modOutdatedTexts = (t: Translate) => ({
  title: t('Mod out of date'),
  detail: t('This game needs signed commands, and the installed mod predates them.'),
});

/** A warning step when the mod is too old for signed commands. */
export const modOutdatedStep = (
  { modAuth }: Pick<GamePageController, 'modAuth'>,
  t: Translate,
): ReadinessStep[] =>
  modAuth.modAuthState === 'mod_outdated'
    ? [{ key: 'mod-outdated', state: 'warn', ...modOutdatedTexts(t) }]
    : [];
