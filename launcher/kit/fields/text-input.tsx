/*
 * Provides text controls that show what is typed while their owner may keep a tidied value.
 * useTypedText stands between the two: changes go in through type, blur calls leave, and its text
 * is what the element shows. TextInput and TextArea use it directly and take id, description and
 * invalid state from an enclosing Field; SearchInput builds on TextInput, adding a way to clear by
 * key and by button.
 */
import type { InputHTMLAttributes, KeyboardEvent, ReactNode, Ref, TextareaHTMLAttributes } from 'react';
import { cx } from '#shared/cx.ts';
import { PopIcon } from '../icons/popup-icons.tsx';
import { useT } from '../text.ts';
import { useFieldAttributes } from './field-context.ts';
import frame from './frame.module.css';
import styles from './text-input.module.css';
import { useTypedText } from './use-typed-text.ts';

interface TypedProps {
  id?: string;
  /** The accessible name, when no `Field` provides one. */
  label?: string;
  value: string;
  onChange?: (text: string) => void;
  invalid?: boolean;
  describedBy?: string;
}

/**
 * Native attributes that pass through to the input untouched. Those the component sets itself,
 * such as onChange and onBlur, are declared separately.
 */
type InputAttributes = Pick<
  InputHTMLAttributes<HTMLInputElement>,
  | 'type'
  | 'dir'
  | 'inputMode'
  | 'placeholder'
  | 'autoComplete'
  | 'required'
  | 'minLength'
  | 'maxLength'
  | 'readOnly'
  | 'disabled'
  | 'tabIndex'
  | 'onFocus'
  | 'onPaste'
>;

export interface TextInputProps extends TypedProps, InputAttributes {
  icon?: ReactNode;
  suffix?: ReactNode;
  /** A button at the end. */
  trailing?: ReactNode;
  ref?: Ref<HTMLInputElement>;
  /** Filters the text as it is typed; what an input method composes, when it is complete. */
  clean?: (text: string) => string;
  /** Called on key down and key up. */
  onKey?: (event: KeyboardEvent<HTMLInputElement>) => void;
  onBlur?: () => void;
}

/** One line of text. */
export function TextInput(props: TextInputProps) {
  const {
    id,
    label,
    value,
    onChange,
    invalid,
    describedBy,
    icon,
    suffix,
    trailing,
    clean,
    onKey,
    onBlur,
    ...input
  } = props;
  // The wrapper lets onChange stay optional.
  const typed = useTypedText(value, (text) => onChange?.(text));
  const { attributes, isInvalid } = useFieldAttributes({ id, describedBy, invalid });
  return (
    <div className={cx(frame.frame, isInvalid && frame.invalid, input.readOnly && frame.readOnly)}>
      {icon}
      <input
        type="text"
        {...input}
        {...attributes}
        aria-label={label}
        value={typed.text}
        onChange={({ target, nativeEvent }) => {
          // React's change event also fires during composition. Filtering a half-composed text
          // would disturb the input method, so it is shown as it is until the composition ends.
          const isComposing = (nativeEvent as InputEvent).isComposing;
          typed.type(clean && !isComposing ? clean(target.value) : target.value);
        }}
        onCompositionEnd={clean && ((event) => typed.type(clean(event.currentTarget.value)))}
        onBlur={() => {
          // Settles the text first, so that the owner's onBlur runs after it.
          typed.leave();
          onBlur?.();
        }}
        onKeyDown={onKey}
        onKeyUp={onKey}
        spellCheck={false}
      />
      {suffix && <span className={frame.suffix}>{suffix}</span>}
      {trailing}
    </div>
  );
}

type TextAreaProps = TypedProps &
  Pick<
    TextareaHTMLAttributes<HTMLTextAreaElement>,
    'dir' | 'placeholder' | 'maxLength' | 'rows' | 'disabled' | 'readOnly'
  > & {
    /**
     * Reaches the textarea as part of the spread rest props.
     */
    ref?: Ref<HTMLTextAreaElement>;
  };

/** Several lines of text. */
export function TextArea({ id, label, value, onChange, invalid, describedBy, ...area }: TextAreaProps) {
  const typed = useTypedText(value, (text) => onChange?.(text));
  const { attributes, isInvalid } = useFieldAttributes({ id, describedBy, invalid });
  return (
    <div className={cx(frame.frame, frame.tall, isInvalid && frame.invalid)}>
      <textarea
        {...area}
        {...attributes}
        aria-label={label}
        value={typed.text}
        onChange={(event) => typed.type(event.target.value)}
        onBlur={typed.leave}
      />
    </div>
  );
}

interface SearchInputProps {
  label: string;
  /** The label, unless given. */
  placeholder?: string;
  /** At the end of the field, and announced: how many were found. */
  status?: string;
  clearLabel?: string;
  disabled?: boolean;
  value: string;
  onChange: (text: string) => void;
  ref?: Ref<HTMLInputElement>;
}

/** Escape clears the text first; only a second Escape closes the enclosing layer. */
export function SearchInput({
  label,
  placeholder = label,
  status,
  clearLabel,
  disabled,
  value,
  onChange,
  ref,
}: SearchInputProps) {
  const t = useT();
  // An empty status still renders its element, which can then announce a later text; undefined
  // renders none.
  return (
    <TextInput
      ref={ref}
      label={label}
      placeholder={placeholder}
      disabled={disabled}
      icon={<PopIcon name="search" />}
      suffix={status !== undefined && <span role="status">{status}</span>}
      value={value}
      onChange={onChange}
      onKey={(event) => {
        // onKey hears key up as well, which must not count. With nothing to clear, Escape passes
        // on to the enclosing layer.
        if (event.type !== 'keydown' || event.key !== 'Escape' || !value) return;
        // Without both calls the same press could also close a dialog around the field.
        event.preventDefault();
        event.stopPropagation();
        // Goes straight to the owner, whose empty value then replaces the typed text even while
        // the field has the focus.
        onChange('');
      }}
      trailing={
        value &&
        !disabled && (
          <button
            type="button"
            className={styles.inner}
            aria-label={clearLabel ?? t('Clear')}
            onClick={() => onChange('')}
          >
            <PopIcon name="x" />
          </button>
        )
      }
    />
  );
}
