/*
 * Puts together the sheet for one game's server: header, action buttons, three tabs, messages and
 * the questions asked before something is replaced or removed. The server's state is read once
 * here and passed down; writes go through useServerActions and useWorldActions. A destructive
 * press first sets the question, and only its confirmation starts the work. The lock built from
 * the server's activity and the pending world action keeps the world buttons from overlapping.
 */
import { useState } from 'react';
import { plainWords } from '#launcher/data/error-words.ts';
import { useMcServerState } from '#launcher/data/minecraft.ts';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { QuietSheet, SheetBody, SheetFooter } from '#launcher/kit/sheet/sheet.tsx';
import { Tabs } from '#launcher/kit/tabs.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { IssueContext } from '../issue-copy.ts';
import { issueCopy } from '../issue-copy.ts';
import { gameIssueOf, isMapGame, isServerActive, mapUpdateVersion } from '../minecraft-server.ts';
import { NoticeLine } from '../parts/lines.tsx';
import parts from '../parts/parts.module.css';
import { RemoveConfirm } from '../parts/remove-confirm.tsx';
import { ServerConsole } from '../parts/server-console.tsx';
import { useServerActions } from '../use-server-actions.ts';
import styles from './control.module.css';
import { ActionRow, ControlHeader } from './control-head.tsx';
import { SettingsTab } from './settings-tab.tsx';
import { useWorldActions } from './use-world-actions.ts';
import type { WorldQuestion } from './world-tab.tsx';
import { MapOffer, WorldConfirm, WorldTab } from './world-tab.tsx';

interface Props {
  game: CatalogGame;
  issueContext: IssueContext;
  /**
   * Also called after a removal, but only if actions.remove reports success; otherwise the sheet
   * stays open with its error line.
   */
  onClose: () => void;
  onStart: () => void;
  /** Once its run has begun, the setup sheet takes this one's place. */
  onMigrate: () => void;
}

/** The sheet in which the streamer looks after a game's server. */
export function ServerControl({ game, issueContext, onClose, onStart, onMigrate }: Props) {
  const t = useT();
  const { data: state } = useMcServerState(game.id);
  const actions = useServerActions(game.id);
  // World actions run through the attempt of useServerActions, so both hooks belong to the same
  // game and must be called together.
  const world = useWorldActions(game.id, actions.attempt);
  const [tab, setTab] = useState<'settings' | 'world' | 'console'>('settings');
  // A single value for the world questions and the removal, so asking one replaces the other and
  // two confirmations never stand open at once.
  const [question, ask] = useState<WorldQuestion | 'remove' | null>(null);
  // Nothing is drawn until the state has been read. The return has to stay below the hooks above
  // it.
  if (!state) return null;

  // May be missing. The settings tab, the map offer and the confirmations need its values, such as
  // serverDir, and are left out without it.
  const { config } = state;
  // A recognised issue goes before the raw state.error in the error line, since issueCopy has its
  // own title for it. Without an issue, the raw message goes through plainWords.
  const issue = gameIssueOf(state);
  const serverActive = isServerActive(state);
  // Shared by the world tab, the map offer and the confirmation, so they are blocked for the same
  // reasons at the same time.
  const lock = { serverActive, pending: world.pending };
  // While a removal runs there is no way to close: Escape and the header get undefined, and "Done"
  // is disabled. The sheet would otherwise vanish before the removal's result could be shown.
  const close = actions.removing ? undefined : onClose;
  const dropQuestion = () => ask(null);
  const tabs = [
    { id: 'settings', label: t('Settings') },
    { id: 'world', label: t('World') },
    { id: 'console', label: t('Console') },
  ] as const;

  // Dropping the question first is harmless, because question keeps this render's value until the
  // function ends. "reset" runs as a reset; "update" and "reinstall" both run as "reinstall", so
  // an update confirmed in the map offer shows up as pending "reinstall".
  function changeWorld(): void {
    dropQuestion();
    world.run(question === 'reset' ? 'reset' : 'reinstall');
  }

  return (
    <QuietSheet size="m" className={styles.sheet} onEscape={close}>
      <ControlHeader gameName={game.name} state={state} onClose={close} />
      <SheetBody className={parts.stack}>
        <ActionRow state={state} actions={actions} onStart={onStart} />
        <ErrorLine>
          {issue
            ? issueCopy(t, issue, issueContext).title
            : state.error && plainWords({ message: state.error })}
        </ErrorLine>
        {config && mapUpdateVersion(config) && (
          <MapOffer lock={lock} onKeep={actions.keepWorld} onUpdate={() => ask('update')} />
        )}
        <Tabs label={t('Server Control')} tabs={tabs} active={tab} onChange={setTab}>
          {tab === 'settings' && config && (
            <SettingsTab game={game} config={config} onSave={actions.save} onMigrate={onMigrate} />
          )}
          {tab === 'world' && (
            <WorldTab
              gameName={game.name}
              mapGame={isMapGame(game, config)}
              lock={lock}
              onBackup={() => world.run('backup')}
              onAsk={ask}
            />
          )}
          {tab === 'console' && (
            <ServerConsole gameId={game.id} logs={state.logs} running={state.status === 'running'} />
          )}
        </Tabs>
        {world.notice && <NoticeLine {...world.notice} />}
        {config && question && question !== 'remove' && (
          <WorldConfirm
            key={question}
            question={question}
            gameName={game.name}
            serverDir={config.serverDir}
            lock={lock}
            onConfirm={changeWorld}
            onCancel={dropQuestion}
          />
        )}
        {config && question === 'remove' && (
          <RemoveConfirm
            serverDir={config.serverDir}
            removing={actions.removing}
            onRemove={async (deleteFiles) => (await actions.remove(deleteFiles)) && onClose()}
            onCancel={dropQuestion}
          />
        )}
        <ErrorLine>{actions.error}</ErrorLine>
      </SheetBody>
      <SheetFooter>
        <Button
          look="danger"
          size="small"
          icon={<PopIcon name="trash" />}
          title={serverActive ? t('Stop the server first') : t('Remove this server')}
          disabled={serverActive}
          aria-expanded={question === 'remove'}
          onClick={() => ask('remove')}
        >
          {t('Remove server')}
        </Button>
        <span className="qp-spacer" />
        <Button disabled={!close} onClick={close}>
          {t('Done')}
        </Button>
      </SheetFooter>
    </QuietSheet>
  );
}
