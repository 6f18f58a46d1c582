/*
 * Maps each server problem to the action behind its button and runs it. `fix` looks up the action
 * by the issue's code, keeps `isPending` true while it runs, and hands whatever it throws to
 * `onFailure`. The actions can therefore just throw or reject.
 */
import { useState } from 'react';
import { useMcOpenServerFolder, useMcRestartServer, useMcUpdateConfig } from '#launcher/data/minecraft.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { McServerIssue } from '#shared/minecraft/server.ts';
import type { ServerMemory } from './memory.ts';
import { mendedRamGb } from './memory.ts';
import type { OnFailure } from './use-mc-server-start.ts';
import { usePluginExchange } from './use-plugin-exchange.ts';

interface Options {
  game: CatalogGame;
  memory: ServerMemory;
  start: () => Promise<void>;
  setUpAgain: () => Promise<void>;
  /** Null while the server can run the game's newest plugin. */
  updateServer: (() => Promise<void>) | null;
  askForEula: () => void;
  onFailure: OnFailure;
}

/** What the one button of a server's problem does. */
export function useIssueFix(options: Options) {
  const { game, memory, start, setUpAgain, updateServer, askForEula, onFailure } = options;
  const t = useT();
  const change = useMcUpdateConfig();
  const restart = useMcRestartServer();
  const openFolder = useMcOpenServerFolder();
  const { exchange } = usePluginExchange(game.id);
  const [isPending, setPending] = useState(false);

  // A `Record` over the issue codes, so a new code won't compile until it has an action.
  const fixes: Record<McServerIssue['code'], (issue: McServerIssue) => unknown> = {
    PORT_IN_USE: start,
    WRONG_JAVA: setUpAgain,
    EULA_NOT_ACCEPTED: askForEula,
    // The new limit is saved before the restart, so the server comes up with it. If saving fails,
    // there is no restart.
    async OUT_OF_MEMORY(issue) {
      await change.mutateAsync({ gameId: game.id, ramGb: mendedRamGb(memory, issue) });
      await restart.mutateAsync(game.id);
    },
    // The checks go from the narrowest case to the general one: another plugin's fault opens the
    // folder, a game without a plugin file fails with a message, and a server too old for the
    // plugin is updated. What remains is a reinstall.
    async PLUGIN_FAILED({ detail }) {
      if (detail?.otherPlugin) return openFolder.mutateAsync(game.id);
      if (!game.modFileUrl) throw new Error(t('No plugin for this game yet.'));
      if (updateServer) return updateServer();
      const wasUp = await exchange('reinstall', { startAgain: start });
      // Starts the server here only if it wasn't up before the exchange, which was given `start`
      // for the other case.
      return wasUp || start();
    },
  };

  async function fix(issue: McServerIssue): Promise<void> {
    setPending(true);
    try {
      // Awaiting matters even though some actions return nothing: without it a rejection would
      // miss the `catch`, and `isPending` would end too soon.
      await fixes[issue.code](issue);
    } catch (error) {
      onFailure(error, t("That didn't work. Try again, or open Server Control for the console."));
    } finally {
      setPending(false);
    }
  }

  return { fix, isPending };
}
