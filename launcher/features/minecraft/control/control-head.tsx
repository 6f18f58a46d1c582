/*
 * Shows the top of the server sheet: a header that puts the server's status into words, and a row
 * of buttons that act on it. Both read the same McServerState and keep no state of their own, so a
 * press changes nothing here until a new state comes down. Starting is left to the caller through
 * onStart, while stop, restart and the folder come from the shared ServerActions.
 */
import { Button } from '#launcher/kit/button.tsx';
import { PlayGlyph, QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import { SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { McServerState } from '#shared/minecraft/server.ts';
import { isServerActive } from '../minecraft-server.ts';
import parts from '../parts/parts.module.css';
import type { ServerActions } from '../use-server-actions.ts';
import styles from './control.module.css';

interface HeaderProps {
  gameName: string;
  state: McServerState;
  /**
   * Left undefined while the sheet must stay open, as ServerControl does during a removal.
   */
  onClose?: () => void;
}

export function ControlHeader({ gameName, state: { status, players }, onClose }: HeaderProps) {
  const t = useT();
  // The status picks its title from this table, so a new status needs an entry here.
  const title = {
    running: t('Server running'),
    starting: t('Starting server…'),
    stopping: t('Stopping server…'),
    error: t('Server stopped with an error'),
    stopped: t('Server is off'),
  }[status];
  // Built on each render but handed to the header only while the server runs; in the other states
  // tools is false.
  const count = <Pill tone="off">{tCount(players.length, '{count} player', '{count} players')}</Pill>;
  return (
    <SheetHeader
      lead={<i className={styles.dot} data-status={status} />}
      title={title}
      lede={t('{game} · on this PC', { game: gameName })}
      tools={status === 'running' && count}
      onClose={onClose}
    />
  );
}

interface RowProps {
  state: McServerState;
  actions: ServerActions;
  onStart: () => void;
}

/**
 * One place holds either Stop or Start, chosen by isServerActive. Stop stays visible but disabled
 * while the server is stopping, and Restart needs the exact status "running", so it is disabled
 * during a start too. The folder can be opened in any state.
 */
export function ActionRow({ state, actions, onStart }: RowProps) {
  const t = useT();
  const { status, config } = state;
  return (
    <div className={parts.buttons}>
      {isServerActive(state) ? (
        // It stands where "Start server" stood, under the second press of a double-click.
        <Button
          icon={<QgIcon name="stop" />}
          disabled={status === 'stopping'}
          onClick={singlePress(actions.stop)}
        >
          {t('Stop')}
        </Button>
      ) : (
        <Button look="primary" icon={<PlayGlyph />} onClick={singlePress(onStart)}>
          {t('Start server')}
        </Button>
      )}
      <Button
        icon={<PopIcon name="refresh" />}
        disabled={status !== 'running'}
        onClick={singlePress(actions.restart)}
      >
        {t('Restart')}
      </Button>
      <span className="qp-spacer" />
      <Button
        look="quiet"
        icon={<PopIcon name="folder" />}
        title={config?.serverDir}
        onClick={actions.openFolder}
      >
        {t('Open folder')}
      </Button>
    </div>
  );
}
