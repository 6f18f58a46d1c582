/*
 * Holds the state of the older server dialog and the actions its panels call. The server config is
 * turned into one of five views, and from then on an action runs its request first and sets the
 * view from the outcome. Work goes through the shared attempt helper with a message for failure,
 * so a step that throws skips the view change written after it. The game's id ties the queries,
 * server actions and plugin exchange to one server.
 */
import { useState } from 'react';
import {
  useMcAcceptEula,
  useMcBrowseServer,
  useMcInstallJava,
  useMcPickServerDir,
  useMcServerState,
  useMcSetupNewServer,
  useMcUpdateConfig,
} from '#launcher/data/minecraft.ts';
import { DEFAULT_RAM_GB } from '#launcher/features/minecraft/memory.ts';
import { useMcServerStart } from '#launcher/features/minecraft/use-mc-server-start.ts';
import type { ExchangeKind } from '#launcher/features/minecraft/use-plugin-exchange.ts';
import { usePluginExchange } from '#launcher/features/minecraft/use-plugin-exchange.ts';
import { useServerActions } from '#launcher/features/minecraft/use-server-actions.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { McServerConfig } from '#shared/minecraft/server.ts';
import { errorText } from '#shared/result.ts';
import { DEFAULT_SLOTS } from '../parts.tsx';

type View = 'choose' | 'downloading' | 'eula' | 'install-plugin' | 'ready';

/**
 * The order of the checks is the order of the setup: a server, then its EULA, then its plugin. A
 * config with the EULA accepted and no plugin gives 'install-plugin'; one with the plugin but no
 * accepted EULA still gives 'eula'.
 */
function viewOf(config: McServerConfig | null): View {
  if (!config) return 'choose';
  if (!config.eulaAccepted) return 'eula';
  return config.pluginInstalled ? 'ready' : 'install-plugin';
}

/**
 * A function and not a constant, because the texts need the translator of the current render. The
 * keys must match the values of ExchangeKind, which index this table.
 */
const exchangeWords = (t: Translate) => ({
  install: {
    restarted: t('Plugin installed — restarting your server so it loads…'),
    off: t('Plugin installed. Start your server to load it.'),
    failed: t('Plugin install failed'),
  },
  reinstall: {
    restarted: t('Plugin reinstalled — restarting your server so it loads…'),
    off: t('Plugin reinstalled. Start your server to load it.'),
    failed: t('Plugin reinstall failed'),
  },
});

/** Only the actions move the view, and a change of the server's folder. */
function useView(config: McServerConfig | null) {
  // The initial value counts on the first render alone. With no config loaded yet that is
  // 'choose', and the folder check below corrects it when the config arrives.
  const [view, setView] = useState(viewOf(config));
  const [folder, setFolder] = useState(config?.serverDir);
  // Setting state while rendering makes React render again at once with the new view, before the
  // old one reaches the screen. Storing the folder first is what ends the loop. Other config
  // changes, such as a new RAM value or an accepted EULA, leave the folder equal and so do not
  // move the user.
  if (folder !== config?.serverDir) {
    setFolder(config?.serverDir);
    setView(viewOf(config));
  }
  return [view, setView] as const;
}

/** State and actions of the older server dialog. */
export function useLegacySetup(game: CatalogGame) {
  const t = useT();
  const { id: gameId } = game;
  const { data: state } = useMcServerState(gameId);
  const config = state?.config ?? null;
  const [view, setView] = useView(config);
  const [notice, setNotice] = useState<string | null>(null);
  const actions = useServerActions(gameId);
  const { attempt } = actions;
  const starter = useMcServerStart(actions.fail);
  const plugin = usePluginExchange(gameId);
  const pick = useMcPickServerDir();
  const setup = useMcSetupNewServer();
  const browse = useMcBrowseServer();
  const java = useMcInstallJava();
  const change = useMcUpdateConfig();
  const eula = useMcAcceptEula();

  const startAgain = () => starter.requestStart(game);
  // Clears the last plugin message before an action, so that "Start your server to load it" does
  // not linger once the server is being started.
  const withoutNotice = (action: () => unknown) => () => {
    setNotice(null);
    action();
  };

  async function setUpNew(): Promise<void> {
    const targetDir = await pick.mutateAsync();
    // No folder was picked. Returning before the view changes keeps the user on the choice.
    if (!targetDir) return;
    setView('downloading');
    // The EULA is sent as not accepted because the user has not seen it yet; the next view asks
    // for it.
    await setup.mutateAsync({
      gameId,
      targetDir,
      ramGb: DEFAULT_RAM_GB,
      maxPlayers: DEFAULT_SLOTS,
      acceptEula: false,
    });
    setView('eula');
  }

  async function installJava(): Promise<void> {
    try {
      // The Java install runs first, as its result is spread into the config update. If either
      // request fails, the catch below reports it as a Java installation failure.
      await change.mutateAsync({ gameId, ...(await java.mutateAsync()) });
    } catch (error) {
      throw new Error(
        t('Java installation failed: {message}', { message: errorText(error, t('unknown error')) }),
      );
    }
  }

  function exchangePlugin(kind: ExchangeKind): void {
    const { restarted, off, failed } = exchangeWords(t)[kind];
    setNotice(null);
    // The notice and the view are set after the exchange resolves, so a failure leaves the user on
    // the current view with the error text for this kind.
    void attempt(failed, async () => {
      // A truthy result selects the text about a restart, a falsy one the text that asks the user
      // to start the server.
      setNotice((await plugin.exchange(kind, { startAgain })) ? restarted : off);
      setView('ready');
    });
  }

  // The shared actions are spread first so that the stop and restart below replace the plain ones
  // with versions that clear the notice.
  return {
    ...actions,
    game,
    state,
    config,
    view,
    setView,
    notice,
    question: starter.question,
    start: withoutNotice(() => attempt(t('Failed to start server'), startAgain)),
    stop: withoutNotice(actions.stop),
    restart: withoutNotice(actions.restart),
    exchangePlugin,
    exchanging: plugin.pending,
    installingJava: java.isPending,
    async handleSetupNew() {
      // The view may already be 'downloading' when the setup fails. Without this step back the
      // dialog would stay on a panel that has no buttons.
      if (!(await attempt(t('Setup failed'), setUpNew))) setView('choose');
    },
    handleBrowseExisting: () =>
      attempt(t('Browse failed'), async () => {
        const adopted = await browse.mutateAsync(gameId);
        // The view is set here as well as in useView, because adopting a server in the same folder
        // would not count as a folder change. An empty result changes nothing.
        if (adopted) setView(viewOf(adopted));
      }),
    handleAcceptEula: (withJava: boolean) =>
      attempt(t('EULA acceptance failed'), async () => {
        // Java comes before the EULA: if its install throws, the acceptance is not sent and the
        // EULA view stays open for another try.
        if (withJava) await installJava();
        setView(viewOf(await eula.mutateAsync(gameId)));
      }),
  };
}

export type LegacySetup = ReturnType<typeof useLegacySetup>;
