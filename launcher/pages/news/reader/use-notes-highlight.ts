import { useEffect, useRef } from 'react';
import { splitMatches } from '../feed/search.ts';
import { useNewsEnv } from '../parts/env.ts';

/** The style sheet paints it by this name. */
const HIGHLIGHT = 'news-hit';

function* hitsIn(box: Element, q: string): Generator<StaticRange> {
  const walker = document.createTreeWalker(box, NodeFilter.SHOW_TEXT);
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    for (const { text, hit, at } of splitMatches(node.textContent ?? '', q)) {
      if (!hit) continue;
      const [startContainer, endContainer] = [node, node];
      yield new StaticRange({ startContainer, endContainer, startOffset: at, endOffset: at + text.length });
    }
  }
}

/** Paints the search's hits over rendered Markdown, where `Hl` can't reach: in what matches `selector` below the returned ref. */
export function useNotesHighlight(selector: string) {
  const ref = useRef<HTMLElement>(null);
  const { q } = useNewsEnv();
  useEffect(() => {
    const root = ref.current;
    if (!root || !q) return;
    const paint = () => {
      const hits = [...root.querySelectorAll(selector)].flatMap((box) => [...hitsIn(box, q)]);
      CSS.highlights.set(HIGHLIGHT, new Highlight(...hits));
    };
    paint();
    // The Markdown arrives later, and changes with the open item.
    const content = new MutationObserver(paint);
    content.observe(root, { childList: true, characterData: true, subtree: true });
    return () => {
      content.disconnect();
      CSS.highlights.delete(HIGHLIGHT);
    };
  }, [selector, q]);
  return ref;
}
