import type { CSSProperties } from 'react';
import type { ShowcaseGame } from '#launcher/data/showcase.ts';
import { showcasePoster } from '#launcher/data/showcase.ts';
import { Art } from '#launcher/kit/art/art.tsx';
import { IconButton } from '#launcher/kit/button.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './cover-flow.module.css';
import { flowPos } from './flow.ts';

interface Props {
  flow: readonly ShowcaseGame[];
  front: number;
  onFront: (index: number) => void;
}

const placeOf = (position: number) =>
  ({ '--position': position, '--depth': Math.abs(position) }) as CSSProperties;

/** Posters of games, one of them in front. Only the streamer moves it. */
export function CoverFlow({ flow, front, onFront }: Props) {
  const t = useT();
  const count = flow.length;
  const move = (step: number) => onFront((front + step + count) % count);
  return (
    <div className={styles.flow}>
      <div className={styles.posters} aria-hidden>
        {flow.map((game, index) => {
          const position = flowPos(index, front, count);
          return (
            <button
              key={game.id}
              type="button"
              tabIndex={-1}
              className={cx(Math.abs(position) > 2 && styles.away)}
              style={placeOf(position)}
              onClick={() => onFront(index)}
            >
              <Art src={showcasePoster(game)} name={game.name} className={styles.art} />
            </button>
          );
        })}
      </div>
      <div className={styles.caption}>
        <p>
          <small>{t('Games you can stream')}</small>
          <b className="ellipsis" aria-live="polite" title={flow[front]?.name}>
            {flow[front]?.name}
          </b>
        </p>
        {count > 1 && (
          <div className={styles.steps}>
            <IconButton size="small" look="quiet" label={t('Previous game')} onClick={() => move(-1)}>
              <QsIcon name="left" />
            </IconButton>
            <span className={styles.dots} aria-hidden>
              {flow.map(({ id }, index) => (
                <i key={id} className={cx(index === front && styles.on)} />
              ))}
            </span>
            <IconButton size="small" look="quiet" label={t('Next game')} onClick={() => move(1)}>
              <QsIcon name="chev" />
            </IconButton>
          </div>
        )}
      </div>
    </div>
  );
}
