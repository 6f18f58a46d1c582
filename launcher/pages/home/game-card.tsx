/*
 * Draws a card for one game with its art, a pill for the mod's state, and a button that opens the
 * game to edit its gift events. The card holds no state: the pill follows isOn and modAuthState
 * from the home model, and a click hands the game back to the caller.
 */
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ModAuthState } from '#shared/live/session.ts';
import styles from './home.module.css';
import type { HomeModel } from './use-home.ts';

function ModPill({ state, isOn }: { state: ModAuthState; isOn: boolean }) {
  const t = useT();
  // Checked before the auth state, so an 'ok' from the mod still reads as not live while isOn is
  // false.
  if (!isOn) return <Pill tone="off">{t('Not live')}</Pill>;
  if (state === 'ok') return <Pill tone="ok">{t('Mod connected')}</Pill>;
  if (state === 'mod_outdated') return <Pill tone="warn">{t('Mod needs an update')}</Pill>;
  // Any auth state other than 'ok' and 'mod_outdated' ends here, so a newly added state reads as
  // waiting until it gets its own line above.
  return <Pill tone="warn">{t('Waiting for the game')}</Pill>;
}

interface Props {
  game: CatalogGame;
  home: HomeModel;
  onOpen: (game: CatalogGame) => void;
}

export function GameCard({ game, home: { isOn, modAuthState }, onOpen }: Props) {
  const t = useT();
  return (
    <section className={styles.card} aria-label={t('Live game')}>
      <div className={styles.game}>
        <Art name={game.name} src={squareArt(game)} className={styles.icon} />
        <div>
          <h2 className="ellipsis" title={game.name}>
            {game.name}
          </h2>
          <ModPill state={modAuthState} isOn={isOn} />
        </div>
      </div>
      <p className={styles.note}>{game.description || t('Your viewers’ gifts control this game.')}</p>
      <Button look="primary" icon={<QlIcon name="gift" size={18} />} onClick={() => onOpen(game)}>
        {t('Edit gift events')}
      </Button>
    </section>
  );
}
