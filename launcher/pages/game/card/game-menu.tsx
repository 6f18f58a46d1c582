import { useOpenUrl } from '#launcher/data/system.ts';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { QgMenuHead, QgMenuItem, QgMenuRule, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { resolveStoreLinks } from '#shared/games/game-identity.ts';
import { STORE_LINK_KEYS } from '#shared/games/store-links.ts';

const STORE_LABELS = { steam: 'Steam', epic: 'Epic Games', xbox: 'Xbox' } as const;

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
  const links = resolveStoreLinks(game);
  const stores = STORE_LINK_KEYS.flatMap((store) => (links[store] ? [{ store, url: links[store] }] : []));
  return (
    <QgPopover anchor={anchor} onClose={onClose} align="right" label={label}>
      <QgMenuHead>{game.name}</QgMenuHead>
      {stores.map(({ store, url }) => (
        <QgMenuItem
          key={store}
          icon={<QlIcon name="external" size={16} />}
          onClick={() => {
            onClose();
            openUrl.mutate(url);
          }}
        >
          {store === 'website' ? t('Official website') : t('Open on {store}', { store: STORE_LABELS[store] })}
        </QgMenuItem>
      ))}
      {stores.length > 0 && <QgMenuRule />}
      <QgMenuItem
        icon="trash"
        danger
        onClick={() => {
          onClose();
          onRemove();
        }}
      >
        {t('Remove from library…')}
      </QgMenuItem>
    </QgPopover>
  );
}
