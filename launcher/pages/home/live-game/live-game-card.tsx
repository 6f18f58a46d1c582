/*
 * Picks the live game card by the kind of game and works out the slot that the shared card body
 * draws. Minecraft with a local or a remote server and keyboard games have their own cards; the
 * rest are split by whether their engine can be launched from here. The launchable kind has the
 * most states, and the order in which it checks them decides what the user sees.
 */
import { lazy, Suspense } from 'react';
import { plainWords } from '#launcher/data/error-words.ts';
import { useFeatureFlag } from '#launcher/data/feature-flags.ts';
import { useGameTrouble, useIsGameConnected } from '#launcher/data/game-connection.ts';
import { useKeyPressError } from '#launcher/data/keyboard.ts';
import { useGameSetupStatus, useInternalGameState, useMcRemoteLink } from '#launcher/data/setup.ts';
import { useGameObstacle, useIsGameReached } from '#launcher/features/live/use-game-reached.ts';
import { isLocalMinecraft, isRemoteMinecraft } from '#launcher/features/minecraft/minecraft-server.ts';
import { silenceText, useLaunchStatus } from '#launcher/features/mod-setup/use-launch-status.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';
import type { CardProps, LaunchSlot } from './card-body.tsx';
import { LiveGameCardBody } from './card-body.tsx';
import { SlotAction } from './slot-action.tsx';

/**
 * Loaded on first use, so the code for local servers is fetched only when such a card is shown.
 */
const MinecraftLiveGameCard = lazy(async () => ({
  default: (await import('./minecraft-card.tsx')).MinecraftLiveGameCard,
}));

function LaunchableLiveGameCard(props: CardProps) {
  const { game, onOpenGame } = props;
  const { name } = game;
  const t = useT();
  // A game can also be ready in a window of the launcher's own, with no mod answering. That is why
  // this state is read beside the connection.
  const { data: hosted } = useInternalGameState(game.id);
  const answers = useIsGameConnected(game.id);
  const obstacle = useGameObstacle(game);
  const trouble = useGameTrouble(game.id);
  // Either sign is enough for the launch status. The card as a whole goes by answers alone, so
  // that a hosted game still gets its own slot.
  const isConnected = answers || Boolean(hosted?.ready);
  const launch = useLaunchStatus(game, isConnected, (message) => notify.error(message));
  // While the setup is being read, launch.ready can't yet tell a game that isn't set up from one
  // that hasn't been checked.
  const isUnknown = useGameSetupStatus(game.id).isPending;

  const silence = silenceText(t, name, trouble);
  // Stays undefined when there is nothing to say. Spreading undefined adds no fields, so the slots
  // below then keep the default status.
  const silent = silence ? { status: t('Not connected'), problem: silence } : undefined;
  const relaunch = (
    <SlotAction
      look="secondary"
      icon="restart"
      label={t('Relaunch')}
      title={t('Waiting for {name} to connect — click to relaunch', { name })}
      onClick={launch.requestLaunch}
    />
  );

  // The first match wins, from the most pressing to the most general: an obstacle, an open window,
  // a launch under way, the wait for a connection, a game stuck while loading, then the offer to
  // launch. Moving a check changes what shows when two hold at once.
  function slot(): LaunchSlot {
    if (obstacle) return { status: t('Not connected'), problem: obstacle, editPrimary: true };
    if (hosted?.ready) return { status: t('Game window open'), tone: 'ok', editPrimary: true };
    if (launch.isPending)
      return { status: t('Starting {name}…', { name }), action: <SlotAction label={t('Launching…')} busy /> };
    if (launch.awaitingConnect)
      return { status: t('Waiting for {name} to connect · up to 90 s', { name }), action: relaunch };
    // Relaunch is offered only if a launch is possible. Otherwise a loading game falls through to
    // the cases below.
    if (trouble === 'loading' && launch.ready) return { ...silent, action: relaunch };
    // While the setup is still unknown the Launch button is shown but disabled, so the card
    // doesn't flash 'Open game page' before the check is done.
    if (launch.ready || isUnknown) {
      const title = t('Launch {name}', { name });
      return {
        ...silent,
        action: (
          <SlotAction
            icon="play"
            label={t('Launch')}
            title={title}
            aria-label={title}
            disabled={!launch.ready}
            onClick={launch.requestLaunch}
          />
        ),
      };
    }
    // Setup is known and the game can't be launched, so the way on is its page. An empty reason
    // becomes undefined, because the card body would keep an empty string and show a blank status.
    return {
      status: launch.disabledReason || undefined,
      action: <SlotAction label={t('Open game page')} onClick={() => onOpenGame(game)} />,
    };
  }
  // A connected game with no obstacle needs no slot: the card's own defaults say that it runs. An
  // obstacle brings the slot back even while the mod answers.
  return <LiveGameCardBody {...props} slot={answers && !obstacle ? undefined : slot()} />;
}

/**
 * The tone is passed every time, so the pill never follows a mod connection, and the empty meta
 * hides the mod version.
 */
const remoteMinecraftSlot = (status: string, tone: LaunchSlot['tone']): LaunchSlot => ({
  status,
  tone,
  editPrimary: true,
  meta: '',
});

function RemoteMinecraftLiveGameCard(props: CardProps) {
  const t = useT();
  const { data: link } = useMcRemoteLink(props.game.id);
  // Until the link has loaded it is undefined, which reads as not having joined yet.
  const slot = link?.inGame
    ? remoteMinecraftSlot(t('In the game'), 'ok')
    : remoteMinecraftSlot(t('Join from Minecraft'), 'warn');
  return <LiveGameCardBody {...props} slot={slot} />;
}

/** Of a game without a mod on this machine; undefined for others. */
function reachStatus(t: Translate, engine: CatalogGame['engine'], isReached: boolean): string | undefined {
  switch (engine) {
    case 'roblox':
      return isReached ? t('In game · heartbeat OK') : t('Join the game to connect');
    case 'http_webhook':
      return isReached ? t("Your game's server answers") : t("Waiting for your game's server");
    default:
      // Gives no slot at all in the plain card, which then falls back to the connection of the
      // mod.
      return undefined;
  }
}

/** A game that can't be launched from here. */
function PlainLiveGameCard(props: CardProps) {
  const { game } = props;
  const t = useT();
  const isReached = useIsGameReached(game);
  const status = reachStatus(t, game.engine, isReached);
  const tone = isReached ? 'ok' : 'warn';
  // A reached Roblox game, for example, gets 'In game · heartbeat OK' with the tone 'ok', and an
  // unreached one the request to join with 'warn'.
  return <LiveGameCardBody {...props} slot={status ? { status, tone, editPrimary: true } : undefined} />;
}

function KeyboardLiveGameCard(props: CardProps) {
  const t = useT();
  const error = useKeyPressError(props.game.id);
  // There is no connection to wait for, so the card reads as fine until a key press fails. The
  // error then takes the place of the description, in plain words.
  const slot: LaunchSlot = error
    ? { status: t("A key press didn't reach the game"), tone: 'bad', problem: plainWords(error) }
    : { status: t('No mod needed'), tone: 'ok' };
  return <LiveGameCardBody {...props} slot={{ ...slot, editPrimary: true }} />;
}

/** The live game, with the one next step that its kind needs. */
export function LiveGameCard(props: CardProps) {
  const { game } = props;
  const t = useT();
  // Both flags are read before any branch, because hooks have to run in the same order on each
  // render.
  const hasLocalServers = useFeatureFlag('minecraft.local-server-v2');
  const hasRemoteServers = useFeatureFlag('minecraft.remote-minigames');
  // With the flag off, a local Minecraft game isn't stopped here but goes on to the checks below.
  // A remote one differs: without its flag it gets a card that says it isn't available yet.
  if (isLocalMinecraft(game) && hasLocalServers)
    return (
      <Suspense fallback={<LiveGameCardBody {...props} slot={{ status: t('Loading…'), tone: 'off' }} />}>
        <MinecraftLiveGameCard {...props} />
      </Suspense>
    );
  if (isRemoteMinecraft(game))
    return hasRemoteServers ? (
      <RemoteMinecraftLiveGameCard {...props} />
    ) : (
      <LiveGameCardBody {...props} slot={remoteMinecraftSlot(t('Not available yet'), 'off')} />
    );
  if (game.engine === 'keyboard') return <KeyboardLiveGameCard {...props} />;
  // An engine without known capabilities counts as one that can't be launched.
  return engineCapabilities(game.engine)?.launch ? (
    <LaunchableLiveGameCard {...props} />
  ) : (
    <PlainLiveGameCard {...props} />
  );
}
