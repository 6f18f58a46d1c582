/*
 * Shows one featured game as a large banner with its text, event chips and buttons, plus arrows
 * and dots for moving to another. The index comes from the parent, and a chosen slide goes back
 * through onIndex. While the pointer or the focus is inside, onPause is told to hold, which is the
 * flag that useSpotlight checks before it runs its timer. Adding, opening and previewing go out
 * through the context.
 */
import type { CSSProperties } from 'react';
import { useEffect, useState } from 'react';
import { AddButton, FailureLine } from '#launcher/features/catalogue/add-button.tsx';
import { StatusLabel } from '#launcher/features/catalogue/status-label.tsx';
import { Art } from '#launcher/kit/art/art.tsx';
import { HOUSE_BANNER_RATIO } from '#launcher/kit/art/art-stage.tsx';
import { BlurredArt } from '#launcher/kit/art/blurred-art.tsx';
import { useMeasuredArt } from '#launcher/kit/art/use-measured-art.ts';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { GameViewProps } from './card-context.ts';
import { EventChips } from './event-chips.tsx';
import library from './library.module.css';
import { StoreLine } from './library-card.tsx';
import styles from './spotlight.module.css';

const SPOTLIGHT_EVENTS = 8;

/**
 * One dot is drawn per id, and index is a position in ids.
 */
interface Slides {
  ids: string[];
  index: number;
  onIndex: (index: number) => void;
}

function SlideNavigation({ ids, index, onIndex }: Slides) {
  const t = useT();
  // Adding the length before the remainder keeps a step back from the first slide in range: with 5
  // games, (0 - 1 + 5) % 5 is 4, while -1 % 5 would be -1 in JavaScript. From the last slide, (4 +
  // 1 + 5) % 5 wraps to 0.
  const step = (by: number) => () => onIndex((index + by + ids.length) % ids.length);
  return (
    <div className={styles.navigation}>
      <IconButton label={t('Previous game')} look="quiet" size="small" onClick={step(-1)}>
        <QlIcon name="chevleft" />
      </IconButton>
      {ids.map((id, n) => (
        <button
          key={id}
          type="button"
          className={styles.dot}
          aria-label={t('Show game {n}', { n: n + 1 })}
          aria-current={n === index || undefined}
          onClick={() => onIndex(n)}
        />
      ))}
      <IconButton label={t('Next game')} look="quiet" size="small" onClick={step(1)}>
        <QlIcon name="chevright" />
      </IconButton>
    </div>
  );
}

/** The whole banner, which fades into its own colours where it doesn't fill the box. */
function Banner({ src, name }: { src: string | null | undefined; name: string }) {
  // Nothing sets this back to false. Spotlight puts the game's id as key around the banner, so the
  // next game mounts a new Banner, and one failed picture doesn't hide the others.
  const [hasFailed, setFailed] = useState(false);
  const { measured, frame } = useMeasuredArt(() => setFailed(true));
  if (!src || hasFailed) return <Art name={name} className={styles.initial} />;
  // The house ratio stands in until the picture's own ratio has been measured.
  const style = { '--ratio': measured ?? HOUSE_BANNER_RATIO } as CSSProperties;
  return (
    <>
      <BlurredArt src={src} />
      <img {...frame} src={src} alt="" draggable={false} className={styles.banner} style={style} />
    </>
  );
}

interface Props extends GameViewProps, Slides {
  onPause: (isPaused: boolean) => void;
}

/**
 * The rest props gather ids, index and onIndex, which are handed on together to SlideNavigation
 * when there is more than one game.
 */
export function Spotlight({ game, context, onPause, ...slides }: Props) {
  const t = useT();
  const tCatalog = useTCatalog();
  const [hasPointer, setHasPointer] = useState(false);
  // React's blur event bubbles, so moving the focus from one button to another inside the section
  // fires it too. The handler therefore looks at where the focus goes, and this turns false only
  // when that is outside the section or nowhere.
  const [hasFocus, setHasFocus] = useState(false);
  // Two flags are needed because the pointer can leave while the focus stays, and the other way
  // round. Either one is enough to hold the slide.
  const isHeld = hasPointer || hasFocus;
  // The cleanup lifts the hold on unmount; without it, a spotlight removed while under the pointer
  // would leave the parent paused. onPause should keep its identity between renders, since a new
  // function makes the effect release and set the hold again.
  useEffect(() => {
    onPause(isHeld);
    return () => onPause(false);
  }, [isHeld, onPause]);

  const { id, name, bannerUrl, description } = game;
  const preview = () => context.onPreview(game);
  return (
    <section
      className={styles.spotlight}
      aria-roledescription={t('Featured games')}
      aria-label={name}
      onPointerEnter={() => setHasPointer(true)}
      onPointerLeave={() => setHasPointer(false)}
      onFocus={() => setHasFocus(true)}
      onBlur={({ currentTarget, relatedTarget }) => setHasFocus(currentTarget.contains(relatedTarget))}
    >
      <button type="button" className={styles.picture} aria-label={name} onClick={preview}>
        <span key={id}>
          <Banner src={bannerUrl} name={name} />
        </span>
      </button>
      <div className={styles.about}>
        <div className={styles.words}>
          <p className={styles.kicker}>
            {game.releaseStatus === 'new' ? t('New on Kelvori') : t('Featured')}
          </p>
          <h2 className="ellipsis" title={name}>
            {name}
          </h2>
          <StoreLine game={game} />
          {description && <p className={library.description}>{tCatalog(description)}</p>}
        </div>
        <EventChips gameId={id} limit={SPOTLIGHT_EVENTS} />
        <div className={styles.foot}>
          <div key={id} className={library.actions}>
            {context.owned.has(id) ? (
              <>
                <Button
                  look="primary"
                  icon={<QlIcon name="gift" />}
                  onClick={singlePress(() => context.onOpen(game))}
                >
                  {t('Open game page')}
                </Button>
                <StatusLabel tone="ok" label={t('In Library')} />
              </>
            ) : (
              <>
                <AddButton isAdding={context.adding.has(id)} onAdd={() => context.onAdd(game)} />
                <Button onClick={preview}>{t('Preview')}</Button>
              </>
            )}
          </div>
          {slides.ids.length > 1 && <SlideNavigation {...slides} />}
        </div>
        <FailureLine message={context.errors.get(id)} />
      </div>
    </section>
  );
}
