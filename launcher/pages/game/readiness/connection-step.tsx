import type { LaunchStatus } from '#launcher/features/mod-setup/use-launch-status.ts';
import { withoutModText } from '#launcher/features/mod-setup/use-launch-status.ts';
import { PlayGlyph, QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import { StepSideButton } from './readiness-view.tsx';
import type { ReadinessCta, ReadinessStep } from './step.ts';

interface Facts {
  name: string;
  isConnected: boolean;
  obstacle: string | null;
  runsWithoutMod: boolean;
  /** It runs, and its mod hasn't reported ready yet. */
  isLoading: boolean;
  canLaunch: boolean;
  launch: LaunchStatus;
  /** Opens the help for a mod that doesn't load, while it applies. */
  onFix?: () => void;
  /** An update of the mod has the primary button. */
  hasOpenUpdate: boolean;
}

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
  const { name, isConnected, obstacle, runsWithoutMod, isLoading, canLaunch, launch, onFix, hasOpenUpdate } =
    facts;
  const base = { key: 'conn', title: t('Game connected') };
  const withLaunch = (step: ReadinessStep & { cta: ReadinessCta }): ReadinessStep =>
    hasOpenUpdate ? { ...step, extra: <SideLaunch cta={step.cta} /> } : step;

  if (obstacle) return { ...base, state: 'warn', detail: obstacle };
  if (isConnected) return { ...base, state: 'done', detail: t('Running · mod connected') };
  if (onFix)
    return {
      key: 'conn',
      state: 'bad',
      title: t('Mod not loading'),
      detail: t("The mod is installed but isn't loading — get help fixing it"),
      cta: { label: t('Fix it'), lead: 'wrench', onClick: onFix },
    };
  if (!canLaunch) return { ...base, state: 'next', detail: t('Launch your game to connect') };
  if (launch.isPending)
    return withLaunch({
      ...base,
      state: 'busy',
      detail: t('Starting {name}…', { name }),
      cta: launchingCta(t),
    });
  if (launch.awaitingConnect || (isLoading && launch.ready))
    return withLaunch({
      ...base,
      state: 'busy',
      detail: launch.awaitingConnect
        ? t('Waiting for {name} to connect · up to 90 s', { name })
        : t(LOADER_FAILURES.zombiesLoading),
      cta: relaunchCta(t, name, launch.requestLaunch),
    });
  if (launch.ready)
    return withLaunch({
      ...base,
      state: runsWithoutMod ? 'warn' : 'next',
      detail: runsWithoutMod ? withoutModText(t, name) : t('Waiting for you to launch it'),
      cta: launchCta(t, name, launch.requestLaunch),
    });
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
