/*
 * Shows a game's picture in its card, trying the poster, then the banner, then the icon, and
 * ending at the name's initial. A picture that fails reports back, its URL joins the failed list,
 * and the next render takes the candidate after it. The box also measures itself against the
 * card's other content and hides when too little height is left.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { BlurredArt } from '#launcher/kit/art/blurred-art.tsx';
import { useMeasuredArt } from '#launcher/kit/art/use-measured-art.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { initialOf } from '#shared/text.ts';
import styles from './game-card.module.css';

const MIN_POSTER_HEIGHT = 120;
const LANDSCAPE_FROM = 0.9;

type Kind = 'poster' | 'banner' | 'icon';

function Picture({ kind, src, onFailed }: { kind: Kind; src: string; onFailed: () => void }) {
  const { measured, frame } = useMeasuredArt(onFailed);
  // An unmeasured picture counts as ratio 0, so a poster starts out filling the box. At 0.7 it
  // still fills; at 1.5 it gets the blurred backdrop.
  const fills = kind === 'poster' && (measured ?? 0) <= LANDSCAPE_FROM;
  return (
    <>
      {!fills && <BlurredArt src={src} />}
      <img {...frame} src={src} alt="" draggable={false} data-fit={fills ? 'fill' : kind} />
    </>
  );
}

/** Hides the box while its neighbours in the card leave it no useful height. */
function useHiddenWhenSqueezed() {
  const ref = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const box = ref.current;
    const card = box?.parentElement;
    if (!box || !card) return;
    const measure = () => {
      // A hidden box has no height to measure, so without this it could never come back.
      box.hidden = false;
      box.hidden = box.offsetHeight < MIN_POSTER_HEIGHT;
    };
    measure();
    const observer = new ResizeObserver(measure);
    // The box itself is left out, as measuring changes its own size.
    for (const element of [card, ...card.children]) if (element !== box) observer.observe(element);
    return () => observer.disconnect();
  }, []);
  return ref;
}

export function GamePoster({ game }: { game: CatalogGame }) {
  const ref = useHiddenWhenSqueezed();
  const [failed, setFailed] = useState<readonly string[]>([]);
  const candidates: [Kind, string | null | undefined][] = [
    ['poster', game.posterUrl],
    ['banner', game.bannerUrl],
    ['icon', game.iconUrl],
  ];
  // With no usable URL left, the empty array leaves both undefined and the initial is shown.
  const [kind, src] = candidates.find(([, url]) => url && !failed.includes(url)) ?? [];
  return (
    <div ref={ref} className={styles.poster} aria-hidden>
      {kind && src ? (
        <Picture key={src} kind={kind} src={src} onFailed={() => setFailed([...failed, src])} />
      ) : (
        initialOf(game.name)
      )}
    </div>
  );
}
