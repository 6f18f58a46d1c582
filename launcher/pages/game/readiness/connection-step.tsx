/*
 * Builds the checklist row that tells whether a modded game is connected, together with the launch
 * buttons it can carry. `connectionStep` is a plain function without state: it tests the facts in
 * order of priority and returns at the first that applies, so moving a check changes the result.
 * When a mod update has the primary button, the launch goes into the row as a small button made
 * from the same `cta`.
 */
import type { LaunchStatus } from '#launcher/features/mod-setup/use-launch-status.ts';
import { silenceText } from '#launcher/features/mod-setup/use-launch-status.ts';
import { PlayGlyph, QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { GameTrouble } from '#shared/games/game-status.ts';
import { StepSideButton } from './readiness-view.tsx';
import type { ReadinessCta, ReadinessStep } from './step.ts';

interface Facts {
  name: string;
  isConnected: boolean;
  obstacle: string | null;
  trouble: GameTrouble | undefined;
  canLaunch: boolean;
  launch: LaunchStatus;
  /** Opens the help for a mod that doesn't load, while it applies. */
  onFix?: () => void;
  /** An update of the mod has the primary button. */
  hasOpenUpdate: boolean;
}

/**
 * Here `lead` is more than an icon: 'spin' makes the primary button busy, and `SideLaunch` reads
 * it to choose its text.
 */
export const launchingCta = (t: Translate): ReadinessCta => ({
  label: t('Launching…'),
  lead: 'spin',
  disabled: true,
});
export const relaunchCta = (t: Translate, name: string, onClick: () => void): ReadinessCta => ({
  label: t('Relaunch {name}', { name }),
  tone: 'secondary',
  lead: 'restart',
  title: t('Waiting for {name} to connect — click to relaunch', { name }),
  onClick,
});
export const launchCta = (t: Translate, name: string, onClick: () => void): ReadinessCta => ({
  label: t('Launch {name}', { name }),
  lead: 'play',
  onClick,
});

/** A small launch button, for when the mod update has the primary one. */
function SideLaunch({ cta }: { cta: ReadinessCta }) {
  const t = useT();
  // The stage of the launch is read back from `lead`, so changing a lead in the three makers above
  // also changes the text and icon here. The short text leaves out the game's name, which the
  // title still gives.
  const isLaunching = cta.lead === 'spin';
  const isAgain = cta.lead === 'restart';
  return (
    <StepSideButton
      busy={isLaunching}
      icon={isAgain ? <QgIcon name="restart" size={14} /> : <PlayGlyph />}
      disabled={cta.disabled}
      title={cta.title ?? cta.label}
      onClick={cta.onClick}
    >
      {isLaunching ? t('Launching…') : isAgain ? t('Relaunch') : t('Launch')}
    </StepSideButton>
  );
}

/** The checklist step for launching and connecting a modded game. */
export function connectionStep(t: Translate, facts: Facts): ReadinessStep {
  const { name, isConnected, obstacle, trouble, canLaunch, launch, onFix, hasOpenUpdate } = facts;
  const silence = silenceText(t, name, trouble);
  const base = { key: 'conn', title: t('Game connected') };
  // The step keeps its `cta` beside the small button, yet the launch isn't offered twice: the view
  // shows the button of the first open step, and the mod's row stands before this one. With an
  // update open, the primary button reads "Update mod" and this row gets a small "Launch".
  const withLaunch = (step: ReadinessStep & { cta: ReadinessCta }): ReadinessStep =>
    hasOpenUpdate ? { ...step, extra: <SideLaunch cta={step.cta} /> } : step;

  // An obstacle wins over everything below, even over a live connection.
  if (obstacle) return { ...base, state: 'warn', detail: obstacle };
  if (isConnected) return { ...base, state: 'done', detail: t('Running · mod connected') };
  // Tested after the connection, because a mod that has connected is evidently loaded. This row
  // offers help instead of a launch, so it has a title of its own.
  if (onFix)
    return {
      key: 'conn',
      state: 'bad',
      title: t('Mod not loading'),
      detail: t("The mod is installed but isn't loading — get help fixing it"),
      cta: { label: t('Fix it'), lead: 'wrench', onClick: onFix },
    };
  // Without a way to launch from here the row only tells the player what to do, and has no button.
  if (!canLaunch) return { ...base, state: 'next', detail: t('Launch your game to connect') };
  if (launch.isPending)
    return withLaunch({
      ...base,
      state: 'busy',
      detail: t('Starting {name}…', { name }),
      cta: launchingCta(t),
    });
  // Two cases share this row. While a launch is awaited, the detail is the general waiting text.
  // If just `trouble` is 'loading', `!awaitingConnect && silence` gives the more exact text when
  // there is one, and the waiting text otherwise.
  if (launch.awaitingConnect || (trouble === 'loading' && launch.ready))
    return withLaunch({
      ...base,
      state: 'busy',
      detail:
        (!launch.awaitingConnect && silence) || t('Waiting for {name} to connect · up to 90 s', { name }),
      cta: relaunchCta(t, name, launch.requestLaunch),
    });
  // A known trouble turns the row from 'next' to 'warn' and replaces the detail, but the launch
  // stays possible.
  if (launch.ready)
    return withLaunch({
      ...base,
      state: silence ? 'warn' : 'next',
      detail: silence ?? t('Waiting for you to launch it'),
      cta: launchCta(t, name, launch.requestLaunch),
    });
  // From here on a launch isn't ready. A held launch has no button at all; otherwise a disabled
  // one stays visible with the reason as its title. The `?? undefined` is there because `title` is
  // optional and doesn't take null.
  const reason = launch.disabledReason ?? undefined;
  return {
    ...base,
    state: 'todo',
    detail: reason ?? t('Launch after installing'),
    cta: launch.isHeld
      ? undefined
      : { label: t('Launch {name}', { name }), lead: 'play', disabled: true, title: reason },
  };
}
