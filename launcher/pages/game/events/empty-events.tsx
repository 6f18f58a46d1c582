/*
 * Draws the placeholder for a list without gift events: a decorative token that screen readers
 * skip, a short explanation and the buttons. It keeps no state and hands each click to the page's
 * controller. The import button is left out for a game from a local development catalogue.
 * `openNewMapping` is wrapped in a function so that the click event doesn't arrive as its
 * argument, whereas `openImportModal` is passed on directly.
 */
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import styles from './empty-events.module.css';

/** The empty state, with the buttons that add the first gift event. */
export function EmptyEvents({ ctl: { mappings, share } }: { ctl: GamePageController }) {
  const t = useT();
  return (
    <div className={styles.empty}>
      <div className={styles.art} aria-hidden>
        <TriggerToken trigger="gift" size={44} />
        <i />
        <span>
          <QlIcon name="plus" />
        </span>
      </div>
      <p>
        <strong>{t('No gift events yet')}</strong>
        {t('Pick a gift, pick what it does in the game, and test it right here.')}
      </p>
      <div className={styles.buttons}>
        <Button look="primary" icon={<QlIcon name="plus" />} onClick={() => mappings.openNewMapping()}>
          {t('Add gift event')}
        </Button>
        {!share.isDevManifestGame && (
          <Button icon={<QgIcon name="import" />} onClick={share.openImportModal}>
            {t('Import a code…')}
          </Button>
        )}
      </div>
    </div>
  );
}
