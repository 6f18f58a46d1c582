/*
 * Draws the top of the gift event window: the game's art and name, the platform, the pager through
 * the gift events, the on/off switch and the close button. It keeps no state, so the switch shows
 * the enabled value passed in and hands a change back to the window. A new gift event gets a note
 * that nothing is saved yet, where an existing one gets the switch.
 */
import { platformLabel } from '#launcher/data/live.ts';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { DialogTitle } from '#launcher/kit/layers/modal-dialog.tsx';
import { Pager } from '#launcher/kit/lists/pager.tsx';
import { CloseButton } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import styles from './editor.module.css';

interface Props {
  game: CatalogGame;
  platform: LivePlatform;
  isNew: boolean;
  isSaving: boolean;
  /** In the game's list, from 0; -1 when it isn't there. */
  position: number;
  /**
   * With a total of 1 there is nothing to step to, so the pager is left out, as it is for a
   * position of -1.
   */
  total: number;
  enabled: boolean;
  onEnabled: (enabled: boolean) => void;
  /**
   * Takes the wanted position, counted from 0 like position. The label adds one: position 1 of 5
   * reads "2 of 5".
   */
  onStep: (position: number) => void;
  onClose: () => void;
}

export function EditorHeader(props: Props) {
  const { game, platform, isNew, isSaving, position, total, enabled, onEnabled, onStep, onClose } = props;
  const t = useT();
  return (
    <div className={styles.header}>
      <Art src={squareArt(game)} name={game.name} className={styles.art} />
      <div className={styles.title}>
        <DialogTitle>{isNew ? t('New gift event') : t('Gift event')}</DialogTitle>
        <p className="ellipsis">{`${game.name} · ${platformLabel(platform)}`}</p>
      </div>
      {isNew && <p className={styles.note}>{t('Nothing is saved until you add it')}</p>}
      {position >= 0 && total > 1 && (
        <fieldset
          className={styles.pager}
          aria-label={t('Step through your gift events')}
          disabled={isSaving}
        >
          <Pager
            page={position}
            pages={total}
            position={t('{n} of {total}', { n: position + 1, total })}
            previousLabel={t('Previous gift event')}
            nextLabel={t('Next gift event')}
            onPage={onStep}
          />
        </fieldset>
      )}
      <span className="qp-spacer" />
      {!isNew && (
        <span className={styles.onOff}>
          {enabled ? t('On') : t('Off')}
          <Toggle label={t('Gift event on')} on={enabled} onChange={onEnabled} />
        </span>
      )}
      <CloseButton onClick={onClose} />
    </div>
  );
}
