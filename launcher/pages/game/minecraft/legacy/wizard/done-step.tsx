/*
 * Shows the last step of the wizard: a summary of the new server, an offer to install the plugin
 * if it is absent, and a button to start the server. The summary and the notes follow the live
 * server state, so they change as the server starts or the plugin arrives. Starting and installing
 * share one attempt helper and thus one error line. The conflict dialog at the end is driven by
 * the starter's question, so it must stay rendered for a start to be able to ask.
 */
import { useMcServerState } from '#launcher/data/minecraft.ts';
import { isServerUp } from '#launcher/features/minecraft/minecraft-server.ts';
import { Hint, Path } from '#launcher/features/minecraft/parts/lines.tsx';
import parts from '#launcher/features/minecraft/parts/parts.module.css';
import { useAttempt } from '#launcher/features/minecraft/use-attempt.ts';
import { useMcServerStart } from '#launcher/features/minecraft/use-mc-server-start.ts';
import { usePluginExchange } from '#launcher/features/minecraft/use-plugin-exchange.ts';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { McServerState } from '#shared/minecraft/server.ts';
import { McServerConflictDialog } from '../../../modals/mc-server-conflict-dialog.tsx';
import styles from '../legacy.module.css';
import { Fact, PluginPill, Subtitle } from '../parts.tsx';

/**
 * Shown once a start is under way or the status is 'error'. Any status besides 'error' and
 * 'running', including none at all, reads as starting, which covers the time between the press and
 * the first new state.
 */
function StartNote({ status }: { status?: McServerState['status'] }) {
  const t = useT();
  if (status === 'error')
    return (
      <FormNote title={t('Your server hit an error while starting')}>
        {t('Open Server Control on the game page to see the console.')}
      </FormNote>
    );
  return (
    <FormNote
      tone="info"
      title={status === 'running' ? t('Your server is running!') : t('Your server is starting…')}
    >
      {t(
        'You can start, stop, restart and change settings any time from the game page — look for the server controls on the banner.',
      )}
    </FormNote>
  );
}

export function Step6Done({ game, onClose }: { game: CatalogGame; onClose: () => void }) {
  const t = useT();
  const { data: state } = useMcServerState(game.id);
  // The same fail goes to the starter and backs attempt, so a problem from either path ends up in
  // the one ErrorLine.
  const { error, attempt, fail } = useAttempt();
  const starter = useMcServerStart(fail);
  const plugin = usePluginExchange(game.id);
  // Undefined until the state has loaded. The plugin box tests pluginInstalled === false for that
  // reason: a plain negation would offer the install before anything is known.
  const config = state?.config;
  // The pending request counts as started, so the Start Server button goes away before the server
  // state catches up. With status 'error' and no start pending, the error note appears, and the
  // button stays for another try as long as isServerUp is false.
  const isStarted = starter.isPending || isServerUp(state);
  // Also disables Start Server, which keeps the user from starting the server in the middle of a
  // plugin install.
  const isInstalling = plugin.pending !== null;

  const startAgain = () => starter.requestStart(game);
  // The exchange receives startAgain so that it can bring the server back up through the same
  // starter, and with it the same conflict dialog, as the button below.
  const install = () => attempt(t('Plugin install failed'), () => plugin.exchange('install', { startAgain }));

  return (
    <>
      <Subtitle>{t("You're all set!")}</Subtitle>
      {config && (
        <dl className={styles.facts}>
          <Fact label={t('Server')}>
            <Path>{config.serverDir}</Path>
          </Fact>
          <Fact label={t('Slots')}>{config.maxPlayers}</Fact>
          <Fact label={t('RAM')}>{t('{gb} GB', { gb: config.ramGb })}</Fact>
          <Fact label={t('Plugin')}>
            <PluginPill config={config} missing={t('Plugin not installed')} />
          </Fact>
        </dl>
      )}
      {config?.pluginInstalled === false && (
        <div className={styles.box}>
          <p>
            {t('The {name} plugin connects your server to the app.', { name: game.name })}{' '}
            {!game.modFileUrl &&
              t('No plugin has been published yet — you can install it later from the banner.')}
          </p>
          <Button
            size="small"
            busy={isInstalling}
            disabled={isInstalling || !game.modFileUrl}
            onClick={install}
          >
            {isInstalling ? t('Installing...') : t('Install the plugin')}
          </Button>
        </div>
      )}
      <ErrorLine>{error}</ErrorLine>
      {isStarted || state?.status === 'error' ? (
        <StartNote status={state?.status} />
      ) : (
        <Hint>{t('You can also start, stop and restart your server from the game page banner.')}</Hint>
      )}
      <div className={cx(parts.buttons, parts.end)}>
        <Button look={isStarted ? 'primary' : 'quiet'} onClick={singlePress(onClose)}>
          {t('Done')}
        </Button>
        {!isStarted && (
          <Button
            look="primary"
            disabled={isInstalling}
            onClick={singlePress(() => attempt(t('Failed to start server'), startAgain))}
          >
            {t('Start Server')}
          </Button>
        )}
      </div>
      <McServerConflictDialog {...starter.question} />
    </>
  );
}
