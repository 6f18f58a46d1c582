/*
 * Keeps the id of the edited card and looks the card up in the current list on each render.
 * Opening and closing commit that state first and move the focus second. Escape closes from
 * anywhere in the window, but returns the focus to the row only if it was inside the editor.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { flushSync } from 'react-dom';
import { focusedElement, focusOn } from '#launcher/kit/layers/focus.ts';
import { hasOpenLayer } from '#launcher/kit/layers/stack.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { BannerEditorCard } from './editor-cards.ts';

const EDITOR = '[data-card-editor]';

/** The card that is being edited. The focus goes from its row to the card editor, and back. */
export function useCardSelection(
  page: HTMLElement | null,
  cards: readonly BannerEditorCard[],
  initialId?: string,
) {
  const [id, select] = useState(initialId ?? null);
  const card = cards.find((candidate) => candidate.id === id);
  // An empty list keeps the id, so `initialId` survives until the cards have loaded.
  if (id && !card && cards.length > 0) select(null);

  const open = useStableCallback((cardId: string) => {
    // Without the synchronous render, the query below could run before the editor's heading
    // exists.
    flushSync(() => select(cardId));
    focusOn(page?.querySelector<HTMLElement>(`${EDITOR} h2`));
  });

  function close(): void {
    flushSync(() => select(null));
    if (card) page?.querySelector<HTMLElement>(`[data-pick="${CSS.escape(card.id)}"]`)?.focus();
  }

  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    // A dialog that opened later hears the key after this listener.
    if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing || hasOpenLayer()) return;
    if (focusedElement()?.closest(EDITOR)) close();
    else select(null);
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => onKeyDown(event);
    window.addEventListener('keydown', listener);
    return () => window.removeEventListener('keydown', listener);
  }, []);

  return { card, select, open, close };
}
