/*
 * Draws the gift event as a row of tokens to press and reports which one was pressed. The facts
 * pass through the builders in tokens.tsx, which return an icon and words, and `Tok` turns each
 * result into a button. Which pane is shown stays with the caller: a press only calls `onPick`,
 * and `pane` comes back down to mark the token. After each render the row is measured and marked
 * compact when its words don't fit.
 */
import { useLayoutEffect, useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { EditorIcon } from '../icons.ts';
import type { Pane } from '../session.ts';
import styles from './sentence.module.css';
import type { SentenceFacts, Token } from './tokens.tsx';
import { bannerToken, eventToken, leadWords, soundToken, triggerToken } from './tokens.tsx';

/**
 * The banner can be picked like the others but is no `Pane` of the session, hence the wider type.
 */
type Part = Pane | 'banner';

interface Props extends SentenceFacts {
  pane: Pane;
  onPick: (part: Part) => void;
  /**
   * Left out, the Random button isn't offered. Even when given, the button needs a chosen command
   * and a draft that has no pool yet.
   */
  onRandom?: () => void;
}

/** Sets `data-compact` while the full sentence would be cut. Measured before paint, on the element, so it can't flicker. */
function useCompactLine() {
  // State instead of a ref: attaching the element causes a render, so the effect runs again with
  // something to measure.
  const [line, setLine] = useState<HTMLElement | null>(null);
  useBoxSize(line);
  // There is no dependency list, because a render can change the width of the words.
  useLayoutEffect(() => {
    if (!line) return;
    // The full wording has to be in place before it is measured. With the mark of the last run
    // still set, the compact sentence would be measured instead.
    line.removeAttribute('data-compact');
    const words = document.createRange();
    // An ellipsis takes letters away for a fraction of a pixel, which `scrollWidth` doesn't tell.
    const isCut = (box: Element) => {
      words.selectNodeContents(box);
      return words.getBoundingClientRect().width > box.getBoundingClientRect().width + 0.05;
    };
    // Both widths are whole numbers, so a difference of one pixel can be mere rounding.
    const isTooLong = line.scrollWidth > line.clientWidth + 1;
    line.toggleAttribute('data-compact', isTooLong || [...line.querySelectorAll('.ellipsis')].some(isCut));
  });
  return setLine;
}

/** The gift event as one sentence, whose parts open their panes. */
export function Sentence({ pane, onPick, onRandom, ...facts }: Props) {
  const t = useT();
  const line = useCompactLine();
  // 'banner' never equals a pane, so that token is never shown as the open one.
  const part = (name: Part, token: Token) => (
    <Tok {...token} part={name} isShown={name === pane} onPick={onPick} />
  );
  const randomLabel = t('Add more events and pick one at random');
  return (
    <div ref={line} className={styles.line}>
      <span className={styles.lead}>{leadWords(facts.draft)}</span>
      {part('trigger', triggerToken(facts))}
      <EditorIcon name="arrow" className={styles.joint} />
      {part('event', eventToken(facts))}
      {onRandom && facts.command && !facts.draft.pool && (
        <Button
          look="ghost"
          size="small"
          icon={<EditorIcon name="dice" />}
          title={randomLabel}
          aria-description={randomLabel}
          onClick={onRandom}
        >
          {t('Random')}
        </Button>
      )}
      <span className={styles.joint} aria-hidden>
        +
      </span>
      {part('sound', soundToken(facts))}
      <i className={styles.divider} aria-hidden />
      {part('banner', bannerToken(facts))}
    </div>
  );
}

interface TokProps extends Token {
  part: Part;
  isShown: boolean;
  onPick: (part: Part) => void;
}

/**
 * The banner token leaves `aria-pressed` out, so it is announced as a plain button and not as a
 * toggle.
 */
const Tok = ({ part, icon, label, meta, shortMeta, look, isShown, onPick }: TokProps) => (
  <button
    type="button"
    className={styles.token}
    data-part={part}
    data-look={look}
    aria-pressed={part === 'banner' ? undefined : isShown}
    onClick={() => onPick(part)}
  >
    <span className={styles.icon} aria-hidden>
      {icon}
    </span>
    <span className={styles.words}>
      <b className="ellipsis">{label}</b> <small className="ellipsis">{meta}</small>
      {shortMeta && <small className="ellipsis">{shortMeta}</small>}
    </span>
  </button>
);
