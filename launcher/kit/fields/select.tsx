/*
 * Shows the chosen option on a button and opens a list of options in a layer anchored to it. The
 * button element kept in the state serves as both the open flag and the anchor. The list handles
 * keys by reading its options from the DOM and moving the focus; choosing is a click on an option,
 * which Enter causes too. The choice goes up through onChoose, which closes the list before the
 * owner hears of it.
 */
import type { KeyboardEvent, ReactNode } from 'react';
import { useId, useRef, useState } from 'react';
import { cx } from '#shared/cx.ts';
import { PopIcon } from '../icons/popup-icons.tsx';
import { AnchoredLayer } from '../layers/anchored-layer.tsx';
import { focusOn, itemByKey } from '../layers/focus.ts';
import { placeMenu } from '../menu/place-menu.ts';
import { useFieldAttributes } from './field-context.ts';
import frame from './frame.module.css';
import styles from './select.module.css';

export interface Option<V extends string> {
  value: V;
  label: string;
  icon?: ReactNode;
  /** At the end of its row: a count, for instance. */
  detail?: ReactNode;
  /** The font in which the option is written. */
  fontFamily?: string;
  disabled?: boolean;
}

interface SelectProps<V extends string> {
  id?: string;
  /** The accessible name, when no `Field` provides one. */
  label?: string;
  options: readonly Option<V>[];
  value: V | null;
  onChange: (value: V) => void;
  placeholder?: string;
  /** The edge with which the list lines up. */
  align?: 'left' | 'right';
  invalid?: boolean;
  disabled?: boolean;
}

const TYPING_PAUSE_MS = 700;
/**
 * Disabled options are left out, since they cannot take the focus. The order is that of the
 * document, so type-ahead finds the topmost match.
 */
const optionsOf = (list: HTMLElement) => [
  ...list.querySelectorAll<HTMLElement>('[role=option]:not(:disabled)'),
];

/** A single choice from a dropdown list. */
export function Select<V extends string>(props: SelectProps<V>) {
  const { options, value, onChange, placeholder, align = 'left', disabled } = props;
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const { attributes, isInvalid } = useFieldAttributes(props);
  const listId = useId();
  // Undefined for null or a value that no option has; the button then shows the placeholder.
  const chosen = options.find((option) => option.value === value);
  const semantics = { role: 'combobox', 'aria-expanded': Boolean(anchor), 'aria-controls': listId };
  return (
    <>
      <button
        type="button"
        {...semantics}
        {...attributes}
        aria-haspopup="listbox"
        aria-label={props.label && [props.label, chosen?.label].filter(Boolean).join(': ')}
        className={cx(frame.frame, styles.select, isInvalid && frame.invalid)}
        disabled={disabled}
        title={chosen?.label}
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
        onKeyDown={(event) => {
          // Enter and Space are left to the button's click, which toggles the list; the arrows
          // only open it.
          if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return;
          event.preventDefault();
          setAnchor(event.currentTarget);
        }}
      >
        {chosen?.icon}
        <span
          className={cx(styles.value, !chosen && styles.placeholder)}
          style={{ fontFamily: chosen?.fontFamily }}
        >
          {chosen?.label ?? placeholder}
        </span>
        <PopIcon name="down" />
      </button>
      {anchor && (
        <OptionList
          id={listId}
          anchor={anchor}
          align={align}
          options={options}
          value={value}
          label={props.label}
          onClose={() => setAnchor(null)}
          onChoose={(next) => {
            setAnchor(null);
            // Choosing the current option again just closes the list.
            if (next !== value) onChange(next);
          }}
        />
      )}
    </>
  );
}

interface OptionListProps<V extends string> {
  id: string;
  anchor: HTMLElement;
  align: 'left' | 'right';
  options: readonly Option<V>[];
  value: V | null;
  label?: string;
  onClose: () => void;
  onChoose: (value: V) => void;
}

function OptionList<V extends string>(props: OptionListProps<V>) {
  const { id, anchor, align, options, value, label, onClose, onChoose } = props;
  // A ref, because the letters typed so far affect no rendering.
  const typed = useRef({ text: '', at: 0 });

  /** Type-ahead: finds the first option that starts with the typed letters. */
  function findTyped(event: KeyboardEvent<HTMLElement>, items: HTMLElement[]) {
    // Named keys such as "Enter" are longer than one character, and combinations are shortcuts,
    // not text.
    if (event.key.length > 1 || event.ctrlKey || event.metaKey || event.altKey) return;
    const goesOn = event.timeStamp - typed.current.at < TYPING_PAUSE_MS;
    // A blank belongs to a search only while one goes on; otherwise it keeps its default, a click
    // on the focused option.
    if (event.key === ' ' && !goesOn) return;
    // Among Rose, Wave and Wand, "w" and "wa" find Wave and "wan" finds Wand. After a pause of 700
    // ms the next letter starts over.
    const text = (goesOn ? typed.current.text : '') + event.key.toLowerCase();
    typed.current = { text, at: event.timeStamp };
    return items.find((item) => item.textContent?.toLowerCase().startsWith(text));
  }

  function handleKey(event: KeyboardEvent<HTMLElement>) {
    const items = optionsOf(event.currentTarget);
    const item = itemByKey(event.key, items) ?? findTyped(event, items);
    // Other keys without a match go on with their default effect, so Enter clicks the focused
    // option.
    if (!item && event.key !== 'Tab') return;
    event.preventDefault();
    event.stopPropagation();
    // Without an item the key was Tab: it closes the list, and its default move of the focus has
    // been stopped.
    if (item) focusOn(item);
    else onClose();
  }

  return (
    <AnchoredLayer
      anchor={anchor}
      align={align}
      place={(...where) => placeMenu(align, ...where)}
      firstFocus={(list) => list.querySelector<HTMLElement>('[aria-selected=true]') ?? optionsOf(list)[0]}
      onClose={onClose}
      onKeyDown={handleKey}
      role="listbox"
      label={label}
      className={styles.list}
      style={{ minWidth: anchor.offsetWidth }}
    >
      <div id={id} role="presentation">
        {options.map((option) => {
          // The layer's firstFocus looks for aria-selected to start at the chosen option.
          const semantics = { role: 'option', 'aria-selected': option.value === value };
          return (
            <button
              key={option.value}
              type="button"
              {...semantics}
              tabIndex={-1}
              disabled={option.disabled}
              onClick={() => onChoose(option.value)}
            >
              {option.icon}
              <span style={{ fontFamily: option.fontFamily }}>{option.label}</span>
              {option.detail !== undefined && <small>{option.detail}</small>}
              {option.value === value && <PopIcon name="check" />}
            </button>
          );
        })}
      </div>
    </AnchoredLayer>
  );
}
