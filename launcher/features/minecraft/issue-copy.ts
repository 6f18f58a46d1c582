import type { Translate } from '#launcher/kit/text.ts';
import type { McServerIssue } from '#shared/minecraft/server.ts';
import type { ServerMemory } from './memory.ts';
import { mendedRamGb } from './memory.ts';

export interface IssueContext extends ServerMemory {
  gameName: string;
  /** The Minecraft version to which the server has to go before it can run the game's plugin. */
  neededVersion: string | null;
}

interface IssueCopy {
  title: string;
  body: string;
  /** The label of the button that mends it. */
  fix: string;
}

function memoryCopy(t: Translate, issue: McServerIssue, context: IssueContext): IssueCopy {
  const { gameName: game, ramGb } = context;
  const count = mendedRamGb(context, issue);
  return {
    title: t('The server ran out of memory'),
    body:
      count > ramGb
        ? t('{game} needs a bit more room. Give it {count} GB more and restart? Your world is saved.', {
            game,
            count: count - ramGb,
          })
        : t('{game} has all the memory this PC can spare. Your world is saved.', { game }),
    fix: count === ramGb ? t('Restart server') : t('Use {count} GB & restart', { count }),
  };
}

function pluginCopy(t: Translate, { detail }: McServerIssue, context: IssueContext): IssueCopy {
  const { gameName: game, neededVersion: version } = context;
  if (detail?.otherPlugin)
    return {
      title: t("Another plugin didn't start"),
      body: t("{plugin} isn't part of {game}. Update it, or take it out of the server's plugins folder.", {
        plugin: detail.plugin ?? '?',
        game,
      }),
      fix: t('Open folder'),
    };
  const title = t("The {game} plugin didn't start", { game });
  if (version)
    return {
      title,
      body: t('Join from any Minecraft version. Your world is backed up first.'),
      fix: t('Update to {version}', { version }),
    };
  return {
    title,
    body: t('The server is running, but the game mode failed to load. Reinstalling it usually fixes this.'),
    fix: t('Reinstall the plugin'),
  };
}

/** A server's problem in the streamer's words. */
export function issueCopy(t: Translate, issue: McServerIssue, context: IssueContext): IssueCopy {
  switch (issue.code) {
    case 'OUT_OF_MEMORY':
      return memoryCopy(t, issue, context);
    case 'PLUGIN_FAILED':
      return pluginCopy(t, issue, context);
    case 'PORT_IN_USE':
      return {
        title: t("Another program is using the server's port"),
        body: t(
          'Something else on this PC, often another Minecraft server, is using port {port}. Close it, then try again.',
          { port: String(issue.detail?.port ?? 25565) },
        ),
        fix: t('Try again'),
      };
    case 'WRONG_JAVA': {
      const version = issue.detail?.requiredMajor;
      return {
        title: version ? t('The server needs Java {version}', { version }) : t('The server needs Java'),
        body: t(
          "The Java it tried to use is missing or too old. We'll add the right one inside Kelvori; nothing else on your PC changes.",
        ),
        fix: version ? t('Install Java {version}', { version }) : t('Install Java'),
      };
    }
    case 'EULA_NOT_ACCEPTED':
      return {
        title: t('Accept the Minecraft EULA'),
        body: t('Mojang requires every server to accept its license before it can start.'),
        fix: t('Review & accept'),
      };
  }
}
