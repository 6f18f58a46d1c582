/*
 * Builds the readiness checklist of a game page for the older server setup. The page controller
 * supplies the server state, the connection and the actions; two plain functions turn these into a
 * plugin step and a server step, and the steps from the shared live-step helpers follow. The
 * plugin step comes first, and without a config it is where the user sets up a server. A timer
 * tells a plugin that is still connecting from one that does not answer.
 */
import { useEffect, useState } from 'react';
import { isServerUp, MC_SERVER_ADDRESS } from '#launcher/features/minecraft/minecraft-server.ts';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { McServerState } from '#shared/minecraft/server.ts';
import { modOutdatedStep, useLiveSteps } from '../../readiness/live-step.ts';
import { ReadinessView, StepIconButton } from '../../readiness/readiness-view.tsx';
import type { ReadinessStep } from '../../readiness/step.ts';
import type { GamePageController } from '../../use-game-page-controller.ts';
import { StatusPill } from '../status-pill.tsx';
import styles from './readiness.module.css';
import { ControlGear, CopyMark, StepLink, startCta, waitCta } from './step-parts.tsx';
import type { PluginUpdate } from './use-plugin-update.tsx';
import { usePluginUpdate } from './use-plugin-update.tsx';

/**
 * Twenty seconds in which silence from the plugin still counts as connecting.
 */
const PLUGIN_ANSWER_GRACE_MS = 20_000;

/**
 * Becomes true when isWaiting has held without a break for the grace period. If the plugin
 * connects after 12 seconds, the timer is cleared; if the connection drops later, a full 20
 * seconds begin anew.
 */
function useIsOverdue(isWaiting: boolean): boolean {
  const [isOverdue, setOverdue] = useState(false);
  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(() => setOverdue(true), PLUGIN_ANSWER_GRACE_MS);
    // Runs when the wait ends or the component goes away. Resetting the flag here keeps an old
    // overdue state from showing at once in the next wait.
    return () => {
      clearTimeout(timer);
      setOverdue(false);
    };
  }, [isWaiting]);
  return isOverdue;
}

/**
 * Checks run from the most basic lack to the least: no server, no plugin, a failed update, an
 * available update, and last the plain "Latest". The first match decides the step.
 */
function pluginStep(
  t: Translate,
  { page, minecraft }: GamePageController,
  offer: PluginUpdate | null,
): ReadinessStep {
  const { mcState, openServerSetup: onClick, mcPluginUpdateError: message } = minecraft;
  const config = mcState?.config;
  if (!config)
    return {
      key: 'plugin',
      state: 'next',
      title: t('Set up a server'),
      detail: t('Create a new server, or use one you already have'),
      cta: { label: t('Server Setup'), lead: 'wand', onClick },
    };
  // Shared by the cases below, which have a server, so the gear that opens its setup appears in
  // each of them.
  const step = { key: 'plugin', extra: <ControlGear onClick={onClick} /> };
  if (!config.pluginInstalled)
    return {
      ...step,
      state: 'warn',
      title: t('Plugin not installed'),
      detail: t('Your server runs without the Kelvori plugin'),
      // Without a published plugin the main button is left to the server.
      cta: page.liveGame.modFileUrl ? { label: t('Install the plugin'), onClick } : undefined,
    };
  // A config without a recorded plugin version shows "?" in its place.
  const title = t('Plugin v{version}', { version: config.pluginVersion ?? '?' });
  // A failed update takes precedence over the offer, so the user sees the reason and not the same
  // update link again.
  if (message) {
    const detail = <span className={styles.failed}>{t('Update failed: {message}', { message })}</span>;
    return { ...step, state: 'warn', title, detail };
  }
  if (!offer) return { ...step, state: 'done', title, detail: t('Latest') };
  const { version, pending, onUpdate } = offer;
  const detail = (
    <StepLink title={t('Update plugin to v{version}', { version })} busy={pending} onClick={onUpdate}>
      {pending ? t('Updating plugin...') : t('Update available (v{version})', { version })}
    </StepLink>
  );
  // The step stays done while an update is on offer, since the installed plugin still counts; the
  // link in the detail is an extra.
  return { ...step, state: 'done', title, detail };
}

function ServerTools({ minecraft }: Pick<GamePageController, 'minecraft'>) {
  const t = useT();
  // Copying the address and restarting need a running server. Stop is looser and follows
  // isServerUp.
  const isRunning = minecraft.mcState?.status === 'running';
  return (
    <span className={styles.tools}>
      {isRunning && (
        <StepIconButton label={t('Copy server IP (localhost:25565)')} onClick={minecraft.copyServerIp}>
          <CopyMark copied={minecraft.bannerIpCopied} />
        </StepIconButton>
      )}
      <StepIconButton
        label={t('Stop server')}
        disabled={!isServerUp(minecraft.mcState)}
        onClick={minecraft.stopServer}
      >
        <QgIcon name="stop" />
      </StepIconButton>
      <StepIconButton label={t('Restart server')} disabled={!isRunning} onClick={minecraft.restartServer}>
        <QgIcon name="restart" />
      </StepIconButton>
    </span>
  );
}

/**
 * Turns the server's status, its config and the plugin connection into the state, detail and
 * button of the server step. The order matters: the changing states come first, then a server that
 * is not running, and the plugin's silence is judged last, for a running server alone.
 */
function serverSituation(
  t: Translate,
  { minecraft, connection: { isConnected } }: GamePageController,
  { status, config, issue }: McServerState,
  isOverdue: boolean,
): Pick<ReadinessStep, 'state' | 'detail' | 'cta'> {
  const detail = MC_SERVER_ADDRESS;
  if (status === 'starting') return { state: 'busy', detail, cta: waitCta(t('Starting server…')) };
  // No button here, unlike while starting: the step just shows as busy until the server has
  // stopped.
  if (status === 'stopping') return { state: 'busy', detail };
  if (status !== 'running') {
    // The plugin is connected although the app does not see its server running, so the server must
    // have been started elsewhere. This comes before the Java and start cases, as a start button
    // would make no sense for a server that is already up.
    if (config?.pluginInstalled && isConnected)
      return { state: 'done', detail: `${detail} · ${t('Running outside the app')}` };
    // Missing Java gets its own button, because starting again would meet the same problem. The
    // action installs Java and then starts the server.
    if (issue?.code === 'WRONG_JAVA')
      return {
        state: 'bad',
        detail: t('The server needs Java'),
        cta: minecraft.installingJava
          ? waitCta(t('Installing Java...'))
          : { label: t('Install Java'), onClick: minecraft.installJavaAndStart },
      };
    // Both states offer the start button; the difference is that 'error' marks the step as bad,
    // while a server that is simply off is the next thing to do.
    return { state: status === 'error' ? 'bad' : 'next', detail, cta: startCta(t, minecraft.startServer) };
  }
  // Without the plugin there is no connection to wait for, so a running server is enough. This
  // must come before the overdue check, because the timer runs regardless of whether the plugin is
  // installed.
  if (isConnected || !config?.pluginInstalled) return { state: 'done', detail };
  if (!isOverdue)
    return {
      state: 'busy',
      detail: t('Waiting for the Kelvori plugin to answer'),
      cta: waitCta(t('Connecting...')),
    };
  return {
    state: 'warn',
    detail: t("The server is up but the plugin isn't answering. Server Control has the console."),
    cta: { label: t('Restart server'), tone: 'warn', lead: 'restart', onClick: minecraft.restartServer },
  };
}

/** The checklist for accounts that still have the older setup. */
export function MinecraftReadinessLegacy({ ctl }: { ctl: GamePageController }) {
  const t = useT();
  const { minecraft, connection } = ctl;
  const { mcState: state } = minecraft;
  const { offer, question } = usePluginUpdate(ctl);
  // While the state is still loading, status is undefined and the wait does not begin.
  const isOverdue = useIsOverdue(state?.status === 'running' && !connection.isConnected);
  const liveSteps = useLiveSteps(ctl);

  const steps = [pluginStep(t, ctl, offer)];
  // Without a config the plugin step already asks for a server, so a second step about its status
  // would have nothing to show.
  if (state?.config) {
    const title = (
      <span className={styles.title}>
        {t('Server')} <StatusPill status={state.status} />
      </span>
    );
    const extra = <ServerTools minecraft={minecraft} />;
    // The situation is spread last and supplies state, detail and cta; key, title and extra stay
    // the same whatever the server does.
    steps.push({ key: 'server', title, extra, ...serverSituation(t, ctl, state, isOverdue) });
  }
  return (
    <ReadinessView
      steps={[...steps, ...modOutdatedStep(ctl, t), ...liveSteps]}
      hint={minecraft.mcPluginUpdateMessage ?? undefined}
      hintTone="ok"
    >
      {question}
    </ReadinessView>
  );
}
