import type { ReactNode } from 'react';
import { Fragment } from 'react';
import type { Block } from './blocks.ts';
import { parseBlocks } from './blocks.ts';
import type { Inline } from './inline.ts';
import styles from './markdown.module.css';

/** A text never changes the order of its parts. */
const each = <T,>(parts: readonly T[], draw: (part: T) => ReactNode): ReactNode =>
  parts.map((part, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: as above.
    <Fragment key={index}>{draw(part)}</Fragment>
  ));

function run(part: Inline): ReactNode {
  if (typeof part === 'string') return part;
  switch (part.kind) {
    case 'strong':
      return <strong>{each(part.runs, run)}</strong>;
    case 'em':
      return <em>{each(part.runs, run)}</em>;
    case 'del':
      return <del>{each(part.runs, run)}</del>;
    case 'code':
      return <code>{part.text}</code>;
    case 'break':
      return <br />;
    case 'link':
      return (
        <a href={part.url} target="_blank" rel="noreferrer">
          {each(part.runs, run)}
        </a>
      );
  }
}

function block(part: Block): ReactNode {
  switch (part.kind) {
    case 'heading': {
      // The sheet or page around it has the larger ones.
      const Heading = part.level < 3 ? 'h4' : 'h5';
      return <Heading>{each(part.runs, run)}</Heading>;
    }
    case 'paragraph':
      return <p>{each(part.runs, run)}</p>;
    case 'quote':
      return <blockquote>{each(part.blocks, block)}</blockquote>;
    case 'code':
      return (
        <pre>
          <code>{part.text}</code>
        </pre>
      );
    case 'rule':
      return <hr />;
    case 'list': {
      const items = each(part.items, ({ done, blocks }) => (
        <li className={done === undefined ? undefined : styles.task}>
          {done !== undefined && <input type="checkbox" checked={done} disabled />}
          {each(blocks, (inner) => (inner.kind === 'paragraph' ? each(inner.runs, run) : block(inner)))}
        </li>
      ));
      return part.start === null ? <ul>{items}</ul> : <ol start={part.start}>{items}</ol>;
    }
    case 'table':
      return (
        <table>
          <thead>
            <tr>
              {each(part.head, (cell) => (
                <th>{each(cell, run)}</th>
              ))}
            </tr>
          </thead>
          <tbody>
            {each(part.rows, (row) => (
              <tr>
                {each(row, (cell) => (
                  <td>{each(cell, run)}</td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
      );
  }
}

export const MarkdownDocument = ({ text }: { text: string }) => (
  <div className={styles.markdown}>{each(parseBlocks(text.split(/\r?\n/)), block)}</div>
);
