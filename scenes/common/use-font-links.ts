import { useEffect } from 'react';

const linked = new Set<string>();

function linkFont(href: string): void {
  if (linked.has(href)) return;
  linked.add(href);
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href });
  link.addEventListener('error', () => {
    // Whoever needs the font next asks again.
    linked.delete(href);
    link.remove();
  });
  document.head.append(link);
}

/** Loads font style sheets (`webFontHref`), each once for the page's life. Nothing waits for them. */
export function useFontLinks(hrefs: readonly (string | null)[]): void {
  const wanted = hrefs.filter(Boolean).join('\n');
  useEffect(() => {
    if (wanted) for (const href of wanted.split('\n')) linkFont(href);
  }, [wanted]);
}
