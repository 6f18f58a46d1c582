import { useLayoutEffect, useState } from 'react';
import { centreOf } from '#launcher/features/banner/card-framing.ts';
import { BANNER_CANVAS_WIDTH } from '#shared/banner/banner-sizes.ts';

/** The stage marks every card but those of a page that is leaving. */
const CARD = '[data-card-id]';

const cardsOn = (stage: HTMLElement) => [...stage.querySelectorAll<HTMLElement>(CARD)];

export const cardIdAt = (target: EventTarget | null): string | undefined =>
  target instanceof Element ? target.closest<HTMLElement>(CARD)?.dataset.cardId : undefined;

/** In the carousel, the row's first card may have scrolled away. */
export function firstCardInSight(stage: HTMLElement): string | undefined {
  const { left } = stage.getBoundingClientRect();
  return cardsOn(stage).find((card) => card.getBoundingClientRect().left >= left - 1)?.dataset.cardId;
}

/** A card's middle and its two edges, in stage pixels. */
interface CardPlace {
  x: number;
  top: number;
  bottom: number;
}

/** Marks every copy of a card and slides the carousel to it. */
function markCard(stage: HTMLElement, id: string | undefined): CardPlace | null {
  const cards = cardsOn(stage);
  for (const card of cards) card.toggleAttribute('data-selected', card.dataset.cardId === id);
  const card = cards.find(({ dataset }) => dataset.cardId === id);
  const { x, y } = card ? centreOf(card) : { x: 0, y: 0 };
  const track = stage.querySelector<HTMLElement>('.bv2-obs-marquee-track');
  const isCutOff = track && card && x + card.offsetWidth / 2 > BANNER_CANVAS_WIDTH;
  const shift = isCutOff ? BANNER_CANVAS_WIDTH / 2 - x : 0;
  if (track) track.style.translate = `${shift}px`;
  if (!card) return null;
  const reach = card.offsetHeight / 2;
  return { x: x + shift, top: y - reach, bottom: y + reach };
}

/** Keeps the selected card marked on the stage, and says where it is. */
export function useSelectedCard(stage: HTMLElement | null, id: string | undefined): CardPlace | null {
  const [place, setPlace] = useState<CardPlace | null>(null);
  // After every render, because a longer name or another size moves the cards.
  useLayoutEffect(() => {
    if (!stage) return;
    const mark = () => {
      const next = markCard(stage, id);
      const isSame = (last: CardPlace | null) =>
        last?.x === next?.x && last?.top === next?.top && last?.bottom === next?.bottom;
      setPlace((last) => (isSame(last) ? last : next));
    };
    mark();
    if (!id) return;
    // The carousel adds copies of its row by itself, and a font that arrives moves the cards.
    const copies = new MutationObserver(mark);
    copies.observe(stage, { childList: true, subtree: true });
    document.fonts?.addEventListener('loadingdone', mark);
    return () => {
      copies.disconnect();
      document.fonts?.removeEventListener('loadingdone', mark);
    };
  });
  return place;
}
