/*
 * Shows a local Minecraft server on the live game card. One hook supplies the server's phase, data
 * and actions; the phase is turned into a slot with a status, a strip and mostly one next step,
 * and the shared card body draws it. The component then adds what doesn't depend on the phase: the
 * plugin version, the size of the switch button and the server's dialogs.
 */
import type { ReactNode } from 'react';
import { issueCopy } from '#launcher/features/minecraft/issue-copy.ts';
import { setupPercent } from '#launcher/features/minecraft/minecraft-progress.ts';
import {
  gameIssueOf,
  isInServerList,
  mcServerListName,
} from '#launcher/features/minecraft/minecraft-server.ts';
import type { McLocalServer } from '#launcher/features/minecraft/use-mc-local-server.tsx';
import { useMcLocalServer } from '#launcher/features/minecraft/use-mc-local-server.tsx';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { Progress } from '#launcher/kit/progress.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import styles from './card.module.css';
import type { CardProps, LaunchSlot } from './card-body.tsx';
import { LiveGameCardBody } from './card-body.tsx';
import { SlotAction } from './slot-action.tsx';

/**
 * Used in the text for a stopped server when its config is missing or names no version.
 */
const DEFAULT_SERVER_VERSION = '1.21';

interface StripProps {
  title: string;
  /** Without one, a progress bar. */
  line?: string;
  /**
   * Used only without a line. Starting and stopping leave it out, as they have no measured
   * progress to show.
   */
  percent?: number;
  right?: ReactNode;
}

/**
 * The heading is built once, because it serves either as the first of two text lines or as the
 * label of the progress bar.
 */
function Strip({ title, line, percent, right }: StripProps) {
  const heading = (
    <b className="ellipsis" title={title}>
      {title}
    </b>
  );
  return (
    <div className={styles.strip}>
      <Glyph drawing={shapes.server} size={20} />
      <div>
        {line ? (
          <>
            {heading}
            <span className="ellipsis" title={line}>
              {line}
            </span>
          </>
        ) : (
          <Progress label={heading} percent={percent} />
        )}
      </div>
      {right}
    </div>
  );
}

/**
 * Each phase sets its own tone, so the pill follows the server and not the mod's connection. There
 * is no default case: with strict null checks on, the compiler reports a new phase that isn't
 * handled here.
 */
function phaseSlot(t: Translate, server: McLocalServer): LaunchSlot {
  const { state, config, progress, issueContext } = server;
  const local = t('Local server');
  // Opens Server Control. Shared by the phases off, connected and error; the others leave it out.
  const gear = (
    <IconButton label={t('Server Control')} look="quiet" size="small" onClick={server.openControl}>
      <Glyph drawing={shapes.gear} size={16} />
    </IconButton>
  );
  switch (server.phase) {
    case 'not-set-up':
      // The empty meta hides the plugin version, as the installing phase does too.
      return {
        status: t('Server not set up'),
        tone: 'warn',
        meta: '',
        strip: <Strip title={local} line={t('About 2 minutes, one time')} />,
        action: <SlotAction icon="wand" label={t('Set up server')} onClick={server.openSetup} />,
      };
    case 'installing': {
      // Before the first progress report the bar stands at 0. The same value fills the bar and the
      // text, so 40 gives a bar at 40 and '40%' beside it.
      const percent = progress ? setupPercent(progress) : 0;
      return {
        status: t('Setting up server…'),
        tone: 'busy',
        meta: '',
        strip: (
          <Strip
            title={t('Setting up the server')}
            percent={percent}
            right={t('{value}%', { value: percent })}
          />
        ),
        action: <SlotAction look="secondary" label={t('Show progress')} onClick={server.openSetup} />,
      };
    }
    case 'off': {
      // An empty version counts as missing too, hence || and not ??.
      const version = config?.serverVersion || DEFAULT_SERVER_VERSION;
      const line = server.legacy
        ? t('On this PC · Minecraft {version} · update available', { version })
        : t('On this PC · Minecraft {version}', { version });
      // A start can be pending while the phase is still 'off'. The button then turns busy at once,
      // without waiting for the phase to change.
      const label = server.starting ? t('Starting…') : t('Start server');
      return {
        status: t('Server is off'),
        tone: 'off',
        strip: <Strip title={local} line={line} right={gear} />,
        action: <SlotAction icon="play" label={label} busy={server.starting} onClick={server.start} />,
      };
    }
    // A strip with neither line nor percent shows a bar without a value. The busy button only
    // reports what goes on and has no click handler.
    case 'starting':
      return {
        status: t('Starting server…'),
        tone: 'busy',
        strip: <Strip title={t('Loading the world')} />,
        action: <SlotAction label={t('Starting…')} busy />,
      };
    case 'stopping':
      return {
        status: t('Stopping server…'),
        tone: 'busy',
        strip: <Strip title={t('Saving the world')} />,
        action: <SlotAction label={t('Stopping…')} busy />,
      };
    // The server is up but the player hasn't joined, and that step happens in Minecraft. So there
    // is no action here, only the name to look for in the server list.
    case 'running': {
      const title = t('Multiplayer → {name}', { name: mcServerListName(issueContext.gameName) });
      // The copy button stays in both cases, so the address can be had even when the server is
      // already listed.
      const line = isInServerList(config)
        ? t("It's already in your server list")
        : t('Add it with the address');
      const copy = (
        <Button
          size="small"
          icon={<Glyph drawing={server.copied ? shapes.check : shapes.copy} />}
          onClick={server.copy}
        >
          {server.copied ? t('Copied!') : t('Copy')}
        </Button>
      );
      return {
        status: t('Join the server in Minecraft'),
        tone: 'warn',
        strip: <Strip title={title} line={line} right={copy} />,
      };
    }
    case 'connected': {
      const ram = t('{count} GB', { count: issueContext.ramGb });
      // Only the first player is named. With Mira playing and 4 GB the line reads 'Mira is playing
      // · 4 GB'; with nobody listed it is just '4 GB'.
      const player = state?.players[0];
      const line = player ? t('{player} is playing · {ram}', { player, ram }) : ram;
      return {
        status: t('In game · gifts connected'),
        tone: 'ok',
        editPrimary: true,
        strip: <Strip title={t('Server running')} line={line} right={gear} />,
      };
    }
    case 'error': {
      // Without a state or a known issue, problem is falsy. The card then shows the general error,
      // points to the log and offers a plain start.
      const problem = state && gameIssueOf(state);
      const issue = problem && issueCopy(t, problem, issueContext);
      // Text and click have to go together: a known issue brings its own title, body and fix label
      // and runs fixIssue, while an unknown one starts the server. Busy covers both, as either may
      // be under way.
      return {
        status: issue?.title ?? t('Server stopped with an error'),
        tone: 'bad',
        strip: <Strip title={local} line={issue?.body ?? t('Server Control has the log.')} right={gear} />,
        action: (
          <SlotAction
            icon="wrench"
            label={issue?.fix ?? t('Start server')}
            busy={server.fixPending || server.starting}
            onClick={issue ? server.fixIssue : server.start}
          />
        ),
      };
    }
  }
}

export function MinecraftLiveGameCard(props: CardProps) {
  const t = useT();
  const server = useMcLocalServer(props.game, { onError: (message) => notify.error(message) });
  const version = server.config?.pluginVersion;
  // An empty string rather than undefined, or the card body would fall back to the mod's version.
  const meta = version ? t('Plugin v{version}', { version }) : '';
  const slot = phaseSlot(t, server);
  // The order of the spread matters. The plugin version comes first, so a phase with an empty meta
  // can hide it; compactSwitch and modal come last, so no phase replaces them. The switch button
  // shrinks only when an action needs the room. The dialogs are passed in every phase, so one that
  // is open isn't dropped when the phase changes.
  return (
    <LiveGameCardBody
      {...props}
      slot={{ meta, ...slot, compactSwitch: Boolean(slot.action), modal: server.modals }}
    />
  );
}
