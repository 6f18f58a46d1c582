import type { Components, Options } from 'react-markdown';
import ReactMarkdown from 'react-markdown';
import remarkGfm from 'remark-gfm';
import styles from './markdown.module.css';

/** A link from outside leads to the web or writes a mail, and does nothing else. */
const isSafeLink = (url: string): boolean => /^(https?:\/\/|mailto:)/i.test(url);

const components: Components = {
  // The sheet or page around the text has the larger headings.
  h1: 'h4',
  h2: 'h4',
  h3: 'h5',
  h4: 'h5',
  h6: 'h5',
  a: ({ href = '', children }) =>
    isSafeLink(href) ? (
      <a href={href} target="_blank" rel="noreferrer">
        {children}
      </a>
    ) : (
      children
    ),
  img: ({ alt }) => alt,
};

/** Links within the text are refused like any other, so footnotes get no way back. */
const footnotes: Options['remarkRehypeOptions'] = {
  footnoteLabelProperties: { className: ['visually-hidden'] },
  footnoteBackContent: () => [],
};

export const MarkdownDocument = ({ text }: { text: string }) => (
  <div className={styles.markdown}>
    <ReactMarkdown
      remarkPlugins={[remarkGfm]}
      remarkRehypeOptions={footnotes}
      components={components}
      skipHtml
    >
      {text}
    </ReactMarkdown>
  </div>
);
