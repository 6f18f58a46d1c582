/*
 * Lists what a streamer does to get from this page to a stream with the game. The mod step is
 * there when the status strip check accepts the game's engine, so the total is 3 or 4.
 */
import catalogue from '#launcher/features/catalogue/catalogue.module.css';
import { shouldRenderGenericStatusStrip } from '#launcher/features/mod-setup/use-status-strip-controller.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import styles from './game-card.module.css';

/** The steps from here to a stream with this game; adding it is the first. */
export function PathToStream({ game: { engine, modVersion } }: { game: CatalogGame }) {
  const t = useT();
  // A modVersion of 1.2 makes the title end in " v1.2"; without one the title stands alone.
  const install = {
    id: 'install',
    title: t('Install the mod') + (modVersion ? ` v${modVersion}` : ''),
    detail: t('The setup wizard finds your copy of the game'),
  };
  // The array's order is the order shown, and the first entry is marked as the current step. A
  // step put before "add" would take that mark.
  const steps = [
    { id: 'add', title: t('Add to your library'), detail: t('Joins your games on Play and Library') },
    ...(shouldRenderGenericStatusStrip(engine) ? [install] : []),
    { id: 'map', title: t('Map gifts to events'), detail: t('Pick which gift fires which event') },
    { id: 'live', title: t('Go LIVE'), detail: t("Viewers' gifts fire your events") },
  ];
  return (
    <div className={styles.path}>
      <header>
        <h2 className={catalogue.caption}>{t('Get it on stream')}</h2>
        <span>{t('{done} of {total}', { done: 0, total: steps.length })}</span>
      </header>
      <ol>
        {steps.map(({ id, title, detail }, index) => (
          <li key={id} aria-current={index === 0 ? 'step' : undefined}>
            <div>
              {title}
              <small>{detail}</small>
            </div>
          </li>
        ))}
      </ol>
    </div>
  );
}
