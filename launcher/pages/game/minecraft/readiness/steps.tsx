import { setupPercent } from '#launcher/features/minecraft/minecraft-progress.ts';
import type { McPhase } from '#launcher/features/minecraft/minecraft-server.ts';
import {
  catalogueServerVersion,
  gameIssueOf,
  isLegacyServer,
  isServerActive,
  lacksGamePlugin,
  MC_SERVER_ADDRESS,
  mcPhase,
  setUpConfig,
} from '#launcher/features/minecraft/minecraft-server.ts';
import { ThinBar } from '#launcher/features/minecraft/parts/thin-bar.tsx';
import { failureAdvice, isNetworkFailure } from '#launcher/features/minecraft/setup/step-words.ts';
import { Button } from '#launcher/kit/button.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { McServerConfig, McServerState, McSetupProgress } from '#shared/minecraft/server.ts';
import type { ReadinessStep } from '../../readiness/step.ts';
import { ControlGear, CopyMark, StepLink, startCta, waitCta } from './step-parts.tsx';
import type { PluginUpdate } from './use-plugin-update.tsx';

export interface McReadinessInput {
  game: Pick<CatalogGame, 'name' | 'engineConfig'>;
  state: McServerState;
  progress: McSetupProgress | null | undefined;
  copied: boolean;
  starting: boolean;
  migratePending: boolean;
  pluginUpdate: PluginUpdate | null;
}

export type McReadinessHandlers = Record<
  'onSetup' | 'onControl' | 'onStart' | 'onCopy' | 'onMigrate',
  () => void
>;

type Facts = McReadinessInput & McReadinessHandlers & { phase: McPhase };
type Step = Omit<ReadinessStep, 'key'>;

const isUp = (phase: McPhase) => phase === 'running' || phase === 'connected';

function runStep(t: Translate, progress: McSetupProgress, onSetup: () => void): Step {
  const percent = setupPercent(progress);
  return {
    state: 'busy',
    title: progress.kind === 'migrate' ? t('Updating your server') : t('Setting up your game server'),
    detail: t('{percent}% · keeps going if you leave this page', { percent }),
    sub: <ThinBar percent={percent} />,
    cta: { label: t('Show progress'), tone: 'secondary', onClick: onSetup },
  };
}

function migrateStep(t: Translate, { game, migratePending, onMigrate }: Facts): Step {
  return {
    state: 'warn',
    title: t('Update your server to {version}', { version: catalogueServerVersion(game) ?? '' }),
    detail: t('Join from any Minecraft version. Your world is backed up first.'),
    cta: {
      label: t('Back up & update'),
      tone: 'warn',
      lead: migratePending ? 'spin' : 'restart',
      disabled: migratePending,
      onClick: onMigrate,
    },
  };
}

/** A run changes nothing before it has the server's program; from there on a failure leaves a server without its game. */
const isStillWhole = (config: McServerConfig | null, { steps }: McSetupProgress): boolean =>
  config?.pluginInstalled === true && steps.some(({ key, state }) => key === 'server' && state !== 'done');

function setupStep(t: Translate, facts: Facts): Step {
  const { game, state, progress, phase, pluginUpdate, onSetup } = facts;
  if (progress && phase === 'installing') return runStep(t, progress, onSetup);
  const config = setUpConfig(state);
  const extra = config && <ControlGear onClick={facts.onControl} />;
  if (config && isLegacyServer(state)) return { ...migrateStep(t, facts), extra };
  const failure = progress?.error;
  if (failure && !isServerActive(state) && !isStillWhole(config, progress))
    return {
      state: 'bad',
      title: t("Setup didn't finish"),
      detail: isNetworkFailure(failure.code)
        ? t("Nothing is lost. Try again when you're online.")
        : failureAdvice(t, failure.code),
      extra,
      cta: { label: t('Try again'), onClick: onSetup },
    };
  if (!config)
    return {
      state: 'next',
      title: t('Set up your game server'),
      detail: t('A private Minecraft server on this PC. Takes about 2 minutes.'),
      cta: { label: t('Set up'), lead: 'wand', onClick: onSetup },
    };
  if (pluginUpdate) {
    const { version, serverVersion, pending, onUpdate } = pluginUpdate;
    const pluginLabel = pending ? t('Updating plugin...') : t('Update plugin to v{version}', { version });
    const detail = (
      <StepLink busy={pending} onClick={onUpdate}>
        {serverVersion ? t('Update your server to {version}', { version: serverVersion }) : pluginLabel}
      </StepLink>
    );
    return { state: 'warn', title: t('Update available'), detail, extra };
  }
  const detail = t('{game} · Minecraft {version}', { game: game.name, version: config.serverVersion ?? '' });
  return { state: 'done', title: t('Game server set up'), detail, extra };
}

function startStep(t: Translate, { state, phase, starting, onStart }: Facts): Step {
  const off = { title: t('Start the server'), detail: t('One click each time you stream') };
  const cta = startCta(t, onStart);
  if (phase === 'installing' || phase === 'not-set-up') return { ...off, state: 'todo' };
  if (phase === 'error') {
    const stopped = { state: 'bad', title: t('The server stopped') } as const;
    return gameIssueOf(state)
      ? { ...stopped, detail: t('See below for the fix') }
      : { ...stopped, detail: t('It stopped with an error. Server Control has the log.'), cta };
  }
  if (phase === 'starting' || starting)
    return {
      state: 'busy',
      title: t('Starting the server'),
      detail: t('Loading the world…'),
      cta: waitCta(t('Starting server…')),
    };
  if (phase === 'stopping')
    return {
      state: 'busy',
      title: t('Stopping the server'),
      detail: t('Saving your world…'),
      cta: waitCta(t('Stopping server…')),
    };
  if (phase === 'off') return { ...off, state: 'next', cta };
  const { startedAt, readyAt } = state;
  const count = startedAt && readyAt && Math.max(1, Math.round((readyAt - startedAt) / 1000));
  const detail = count ? t('Ready in {count} s', { count }) : MC_SERVER_ADDRESS;
  return { state: 'done', title: t('Server started'), detail };
}

function playerLine(t: Translate, { players: [player = ''], config }: McServerState): string {
  const admin = config?.admin ?? { mode: 'first-join' };
  const isAdmin =
    admin.mode === 'username' ? admin.username.toLowerCase() === player.toLowerCase() : admin.mode !== 'off';
  return isAdmin ? t('{player} · admin', { player }) : player;
}

function joinStep(t: Translate, { state, phase, copied, onCopy }: Facts): Step {
  const title = t('Join in Minecraft');
  if (!isUp(phase)) return { state: 'todo', title, detail: t('Any Minecraft Java version works') };
  if (state.players.length)
    return { state: 'done', title: t("You're in the world"), detail: playerLine(t, state) };
  const sub = (
    <Button size="small" icon={<CopyMark copied={copied} size={16} />} onClick={onCopy}>
      {copied ? t('Copied!') : t('Copy address')}
    </Button>
  );
  return { state: 'next', title, detail: t('Waiting for you to join…'), sub };
}

function giftsStep(t: Translate, { state, phase }: Facts): Step {
  const title = t('Gifts connected');
  const [player] = state.players;
  if (isUp(phase) && lacksGamePlugin(state))
    return { state: 'bad', title, detail: t('See below for the fix') };
  if (phase === 'connected') {
    const detail = player ? t("Gifts land in {player}'s world", { player }) : t('Ready for gifts');
    return { state: 'done', title, detail };
  }
  if (!isUp(phase)) return { state: 'todo', title, detail: t('Gifts will show up in your world') };
  return player
    ? { state: 'busy', title, detail: t('Connecting gifts…') }
    : { state: 'todo', title, detail: t('Happens automatically when you join') };
}

/** The checklist of a server on this PC. */
export function mcReadinessSteps(
  t: Translate,
  input: McReadinessInput,
  handlers: McReadinessHandlers,
): ReadinessStep[] {
  const { state, progress } = input;
  // A problem that hasn't stopped the server has its card, and the steps follow the server.
  const phase = mcPhase(isServerActive(state) ? { ...state, issue: null } : state, progress);
  const facts = { ...input, ...handlers, phase };
  return [
    { key: 'setup', ...setupStep(t, facts) },
    { key: 'start', ...startStep(t, facts) },
    { key: 'join', ...joinStep(t, facts) },
    { key: 'gifts', ...giftsStep(t, facts) },
  ];
}
