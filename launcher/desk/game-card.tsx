import type { CatalogGame } from '#shared/catalogue.ts';
import type { ModAuthState } from '#shared/live/session.ts';
import { Art } from '../kit/art/art.tsx';
import { Button } from '../kit/button.tsx';
import { QlIcon } from '../kit/icons/launcher-icons.tsx';
import { Pill } from '../kit/pill.tsx';
import { useT } from '../kit/text.ts';
import styles from './desk.module.css';
import type { DeskModel } from './use-desk.ts';

function ModPill({ state, isOn }: { state: ModAuthState; isOn: boolean }) {
  const t = useT();
  if (!isOn) return <Pill tone="off">{t('Not live')}</Pill>;
  if (state === 'ok') return <Pill tone="ok">{t('Mod connected')}</Pill>;
  if (state === 'mod_outdated') return <Pill tone="warn">{t('Mod needs an update')}</Pill>;
  return <Pill tone="warn">{t('Waiting for the game')}</Pill>;
}

interface Props {
  desk: DeskModel;
  onOpen: (game: CatalogGame) => void;
}

export function GameCard({ desk, onOpen }: Props) {
  const t = useT();
  const { game, games, isOn, modAuthState, choose } = desk;
  return (
    <section className={styles.card}>
      <div className={styles.game}>
        <Art name={game?.name ?? ''} src={game?.iconUrl} className={styles.icon} />
        <div>
          <h2 title={game?.name}>{game?.name ?? t('No game yet')}</h2>
          <ModPill state={modAuthState} isOn={isOn} />
        </div>
      </div>
      <p className={styles.note}>{t('Your viewers’ gifts control this game.')}</p>
      {game && (
        <Button look="primary" icon={<QlIcon name="gift" size={18} />} onClick={() => onOpen(game)}>
          {t('Edit gift events')}
        </Button>
      )}
      <ul className={styles.games} aria-label={t('Your games')}>
        {games.map((candidate) => (
          <li key={candidate.id}>
            <button
              type="button"
              aria-pressed={candidate.id === game?.id}
              title={candidate.name}
              onClick={() => choose(candidate.id)}
            >
              <Art name={candidate.name} src={candidate.iconUrl} />
              <span>{candidate.name}</span>
            </button>
          </li>
        ))}
      </ul>
    </section>
  );
}
