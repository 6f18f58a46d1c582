/*
 * Renders a captioned row of store buttons for one game, or nothing when it has no store links.
 * storeLinksOf delivers the links already ordered and labelled, and the engine's steamOnly
 * capability picks the caption.
 */
import { useId } from 'react';
import { LinkButton } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';
import styles from './catalogue.module.css';
import { storeLinksOf } from './store-links.ts';

export function GameStoreLinks({ game }: { game: CatalogGame }) {
  const t = useT();
  const headingId = useId();
  const links = storeLinksOf(game, t);
  // Has to stay below the hooks, which React needs called in the same order on each render.
  if (!links.length) return null;
  return (
    <section className={styles.stores} aria-labelledby={headingId}>
      <p id={headingId} className={styles.caption}>
        {engineCapabilities(game.engine)?.steamOnly ? t('Steam version only') : t('Where to buy')}
      </p>
      {links.map(({ store, url, label }) => (
        <LinkButton key={store} href={url} look="quiet" size="small">
          {label}
          <QlIcon name="external" />
        </LinkButton>
      ))}
    </section>
  );
}
