/*
 * Controls a server that is set up: start, stop, restart, change or remove it, read its console
 * and make a player an operator. The server's state and config come from the setup object, whose
 * methods do the work, and the status decides which buttons can be pressed. Local state holds only
 * the question being asked, so the remove and operator prompts are never open together.
 */
import { useState } from 'react';
import { useMcSendConsole } from '#launcher/data/minecraft.ts';
import { isServerActive, isServerUp } from '#launcher/features/minecraft/minecraft-server.ts';
import { UsernameInput } from '#launcher/features/minecraft/parts/admin-choice.tsx';
import { InlineQuestion } from '#launcher/features/minecraft/parts/inline-question.tsx';
import parts from '#launcher/features/minecraft/parts/parts.module.css';
import { RemoveConfirm } from '#launcher/features/minecraft/parts/remove-confirm.tsx';
import { ServerConsole } from '#launcher/features/minecraft/parts/server-console.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import styles from '../legacy.module.css';
import { ServerFacts } from './server-facts.tsx';
import type { ViewProps } from './setup-views.tsx';

/**
 * Asks for a player name and sends the operator command to the server's console. The parent mounts
 * it only while the server runs, and unmounting drops the typed name.
 */
function OpPrompt({ gameId, onClose }: { gameId: string; onClose: () => void }) {
  const t = useT();
  const send = useMcSendConsole();
  const field = useFocusOnMount<HTMLInputElement>();
  const [name, setName] = useState('');

  function confirm(): void {
    // The button is disabled without a name, but Enter in the field calls this directly and needs
    // its own check.
    if (!name) return;
    // For the name 'mira' the console gets 'op mira'. The prompt closes at once and doesn't wait
    // for the result.
    send.mutate({ gameId, command: `op ${name}` });
    onClose();
  }

  const answer = (
    <Button look="danger" size="small" disabled={!name} onClick={confirm}>
      {t('Confirm')}
    </Button>
  );
  return (
    <InlineQuestion label={t('Make Player OP')} answers={answer} onCancel={onClose}>
      <p>{t('Making a player OP gives them full control of the server (commands, world editing, etc).')}</p>
      <UsernameInput
        ref={field}
        placeholder={t('Minecraft username')}
        value={name}
        onChange={setName}
        onKey={(event) => {
          // The handler can be given other key events too; without the keydown test one press of
          // Enter could confirm twice.
          if (event.key !== 'Enter' || event.type !== 'keydown') return;
          // Or the key would press the button that gets the focus back.
          event.preventDefault();
          confirm();
        }}
      />
    </InlineQuestion>
  );
}

/**
 * Start is blocked while the server is active and also while the plugin is being installed or
 * reinstalled. Remove is blocked while the server is up. After a removal onRemoved runs only if
 * setup.remove gave a truthy result, so a failed one leaves the dialog open.
 */
export function ReadyView({ setup, onRemoved }: ViewProps & { onRemoved: () => void }) {
  const t = useT();
  const { game, state, config } = setup;
  // One value for both prompts: asking one replaces the other, and null closes whichever is open.
  const [question, ask] = useState<'op' | 'remove' | null>(null);
  // Undefined while there is no state, which leaves Restart disabled and the operator button
  // hidden.
  const status = state?.status;
  // Stricter than isServerUp, which Stop uses: restarting and sending console commands need the
  // status to be exactly 'running'.
  const isRunning = status === 'running';
  const dropQuestion = () => ask(null);
  return (
    <>
      <div className={parts.buttons}>
        <Button
          look="primary"
          disabled={isServerActive(state) || setup.exchanging !== null}
          onClick={setup.start}
        >
          {status === 'starting' ? t('Starting...') : t('Start')}
        </Button>
        <Button disabled={!isServerUp(state)} onClick={setup.stop}>
          {status === 'stopping' ? t('Stopping...') : t('Stop')}
        </Button>
        <Button disabled={!isRunning} onClick={setup.restart}>
          {t('Restart')}
        </Button>
        <span className="qp-spacer" />
        <Button look="quiet" onClick={() => setup.setView('choose')}>
          {t('Change Server')}
        </Button>
        <Button
          look="danger"
          title={t('Remove this server')}
          disabled={isServerUp(state)}
          onClick={() => ask('remove')}
        >
          {t('Remove')}
        </Button>
      </div>
      {question === 'remove' && config && (
        <RemoveConfirm
          serverDir={config.serverDir}
          removing={setup.removing}
          onRemove={async (deleteFiles) => (await setup.remove(deleteFiles)) && onRemoved()}
          onCancel={dropQuestion}
        />
      )}
      <div className={styles.columns}>
        {config && <ServerFacts setup={setup} config={config} />}
        <div className={parts.stack}>
          <ServerConsole gameId={game.id} logs={state?.logs ?? []} running={isRunning} />
          {isRunning && (
            <Button size="small" aria-expanded={question === 'op'} onClick={() => ask('op')}>
              {t('Make Player OP')}
            </Button>
          )}
        </div>
      </div>
      {isRunning && question === 'op' && <OpPrompt gameId={game.id} onClose={dropQuestion} />}
    </>
  );
}
