import { useEffect } from 'react';
import { useFeatureFlag } from '#launcher/data/feature-flags.ts';
import { isInServerList } from '#launcher/features/minecraft/minecraft-server.ts';
import { useMcLocalServer } from '#launcher/features/minecraft/use-mc-local-server.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useLiveSteps } from '../../readiness/live-step.ts';
import { ReadinessView } from '../../readiness/readiness-view.tsx';
import type { GamePageController } from '../../use-game-page-controller.ts';
import { McIssueCard } from './issue-card.tsx';
import { JoinHelp } from './join-help.tsx';
import { MinecraftReadinessLegacy } from './legacy-readiness.tsx';
import styles from './readiness.module.css';
import { mcReadinessSteps } from './steps.tsx';
import { usePluginUpdate } from './use-plugin-update.tsx';

interface Props {
  ctl: GamePageController;
}

function MinecraftReadinessQuiet({ ctl }: Props) {
  const t = useT();
  const { liveGame: game } = ctl.page;
  const { showActionError } = ctl.errors;
  const { mcPluginUpdateError } = ctl.minecraft;
  const server = useMcLocalServer(game, { onError: showActionError });
  const { offer, question } = usePluginUpdate(ctl, server);
  const liveSteps = useLiveSteps(ctl);
  useEffect(() => {
    if (mcPluginUpdateError) showActionError(mcPluginUpdateError);
  }, [mcPluginUpdateError, showActionError]);

  const { state, progress, phase, copied, starting, migratePending } = server;
  if (!state) return null;
  const steps = mcReadinessSteps(
    t,
    { game, state, progress, copied, starting, migratePending, pluginUpdate: offer },
    {
      onSetup: server.openSetup,
      onControl: server.openControl,
      onStart: server.start,
      onCopy: server.copy,
      onMigrate: server.migrate,
    },
  );
  return (
    <ReadinessView steps={[...steps, ...liveSteps]}>
      {/* There before its problem, which takes over the focus of the main button that it replaces. */}
      <div role="alert" className={styles.problem}>
        {state.issue && server.config && phase !== 'installing' && (
          <McIssueCard
            issue={state.issue}
            context={server.issueContext}
            pending={server.fixPending}
            onFix={server.fixIssue}
          />
        )}
      </div>
      {steps.some((step) => step.key === 'join' && step.state === 'next') && (
        <JoinHelp gameName={game.name} isListed={isInServerList(server.config)} />
      )}
      {server.modals}
      {question}
    </ReadinessView>
  );
}

/** The checklist of a game whose server runs on this PC. */
export function MinecraftReadiness({ ctl }: Props) {
  const isCurrent = useFeatureFlag('minecraft.local-server-v2');
  const { liveGame } = ctl.page;
  // Before the first answer it would offer to set up a server that is there.
  if (!ctl.minecraft.mcState) return null;
  return isCurrent ? (
    <MinecraftReadinessQuiet key={liveGame.id} ctl={ctl} />
  ) : (
    <MinecraftReadinessLegacy ctl={ctl} />
  );
}
