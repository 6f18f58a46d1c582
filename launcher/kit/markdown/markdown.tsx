import type { ReactNode } from 'react';
import { lazy, Suspense } from 'react';

const MarkdownDocument = lazy(async () => ({ default: (await import('./document.tsx')).MarkdownDocument }));

interface Props {
  text: string;
  /** Stands in its place until the first one can be drawn. */
  fallback?: ReactNode;
}

/** Notes and news as they are written: with headings, lists, tables and links, but never with HTML. */
export const Markdown = ({ text, fallback = null }: Props) => (
  <Suspense fallback={fallback}>
    <MarkdownDocument text={text} />
  </Suspense>
);
