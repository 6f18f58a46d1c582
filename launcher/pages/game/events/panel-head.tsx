/*
 * Renders the heading of the gift events panel: the view switch, the count, the platform and the
 * buttons that add, share or time gift events. It only reads from `ctl` and calls its handlers.
 * `ShareButton` keeps the one piece of local state, its open menu.
 */
import type { RefObject } from 'react';
import { platformLabel } from '#launcher/data/live.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { QgMenuItem, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { useT } from '#launcher/kit/text.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import { KeyTimingButton } from './key-timing.tsx';
import styles from './panel-head.module.css';
import type { PanelView } from './panel-switch.tsx';
import { PanelSwitch } from './panel-switch.tsx';

interface Props {
  ctl: GamePageController;
  onView: (view: PanelView) => void;
  /**
   * Created by the panel, which focuses this button after a deletion. It must stay on a button
   * that is there even when the list is empty.
   */
  addRef: RefObject<HTMLButtonElement | null>;
}

export function PanelHead({ ctl, onView, addRef }: Props) {
  const t = useT();
  const { page, data, engine, live, share, mappings } = ctl;
  // Counts the full list, not just the rows drawn so far, and feeds both the switch and the figure
  // beside the title.
  const { length: count } = data.visibleMappings;
  // Key timing appears only for keyboard games, and sharing is left out for games flagged
  // `isDevManifestGame`. `openNewMapping` is wrapped in an arrow function so that the click event
  // doesn't reach it as an argument.
  return (
    <header className={styles.head}>
      <PanelSwitch active="gifts" onPick={onView} giftCount={count} live={live.liveState === 'connected'} />
      <h2 className="ellipsis">{t('Gift events')}</h2>
      <span className={styles.count}>{count}</span>
      <span className={styles.platform}>
        {t('on {platform}', { platform: platformLabel(page.platform) })}
      </span>
      <div className={styles.buttons}>
        {engine.isKeyboard && <KeyTimingButton ctl={ctl} />}
        {!share.isDevManifestGame && <ShareButton share={share} />}
        <Button
          ref={addRef}
          look="primary"
          size="small"
          className={styles.add}
          icon={<QlIcon name="plus" />}
          aria-label={t('Add gift event')}
          title={t('Add gift event')}
          onClick={() => mappings.openNewMapping()}
        >
          <span className="ellipsis">{t('Add gift event')}</span>
        </Button>
      </div>
    </header>
  );
}

/**
 * A component of its own, so that the menu hook runs only where the button is shown.
 */
function ShareButton({ share }: Pick<GamePageController, 'share'>) {
  const t = useT();
  const menu = useMenu();
  // `menu.anchor` is both the switch and the position: the popover exists only while it is set.
  // The spread of `menu.button()` comes last, so its props win over those written before it.
  return (
    <>
      <Button
        size="small"
        icon={<QgIcon name="nodes" />}
        aria-label={t('Share')}
        title={t('Share')}
        {...menu.button()}
      >
        <span className="ellipsis" data-label>
          {t('Share')}
        </span>
        <QlIcon name="chevdown" />
      </Button>
      {menu.anchor && (
        <QgPopover anchor={menu.anchor} label={t('Share')} onClose={menu.close}>
          <QgMenuItem icon="nodes" onClick={menu.choose(share.openShareModal)}>
            {t('Share my setup…')}
          </QgMenuItem>
          <QgMenuItem icon="import" onClick={menu.choose(share.openImportModal)}>
            {t('Import a code…')}
          </QgMenuItem>
        </QgPopover>
      )}
    </>
  );
}
