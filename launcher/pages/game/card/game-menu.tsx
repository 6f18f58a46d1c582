/*
 * Fills the game's popup menu with its store links and the entry for removing it. Each entry
 * closes the menu first and then acts: a link goes to the system to open, and removal is handed to
 * the parent, which asks for confirmation.
 */
import { useOpenUrl } from '#launcher/data/system.ts';
import { storeLinksOf } from '#launcher/features/catalogue/store-links.ts';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { QgMenuHead, QgMenuItem, QgMenuRule, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

interface Props {
  game: CatalogGame;
  anchor: HTMLElement;
  label: string;
  onClose: () => void;
  onRemove: () => void;
}

export function GameMenu({ game, anchor, label, onClose, onRemove }: Props) {
  const t = useT();
  const openUrl = useOpenUrl();
  // May be empty, in which case the dividing rule is left out too. A website uses its own label,
  // the other stores are worded as "Open on" with the store's name.
  const stores = storeLinksOf(game, t);
  return (
    <QgPopover anchor={anchor} onClose={onClose} align="right" label={label}>
      <QgMenuHead>{game.name}</QgMenuHead>
      {stores.map(({ store, url, label }) => (
        <QgMenuItem
          key={store}
          icon={<QlIcon name="external" size={16} />}
          onClick={() => {
            onClose();
            openUrl.mutate(url);
          }}
        >
          {store === 'website' ? label : t('Open on {store}', { store: label })}
        </QgMenuItem>
      ))}
      {stores.length > 0 && <QgMenuRule />}
      <QgMenuItem
        icon="trash"
        danger
        onClick={() => {
          // The menu and the question are separate state in the game card, so closing the one does
          // not take the other away.
          onClose();
          onRemove();
        }}
      >
        {t('Remove from library…')}
      </QgMenuItem>
    </QgPopover>
  );
}
