import type { FocusEvent, ReactNode } from 'react';
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useT } from '#launcher/kit/text.ts';
import { OvlIcon } from '../icons.tsx';
import styles from './fields.module.css';
import { endsEditing, tagAt } from './typing.ts';

interface Props {
  hint: string;
  template: string;
  maxLength: number;
  tags: readonly { token: string; label: string }[];
  /** Shown in place of the input until it is pressed. */
  resting?: ReactNode;
  /** Never gets blank words. */
  onChange: (template: string) => void;
}

/** Words with tags, and the buttons that insert those. */
export function WordsField({ hint, template, maxLength, tags, resting, onChange }: Props) {
  const t = useT();
  const input = useRef<HTMLInputElement>(null);
  const button = useRef<HTMLButtonElement>(null);
  // The words with which the editing began. It lasts while the focus is on a tag's button, so that the caret counts
  // for the keyboard too.
  const [firstWords, setFirstWords] = useState<string | null>(null);
  const isEditing = firstWords !== null;

  function startEditing(): void {
    flushSync(() => setFirstWords(template));
    input.current?.focus();
    input.current?.setSelectionRange(template.length, template.length);
  }

  function addTag(token: string): void {
    const field = isEditing ? input.current : null;
    const text = field?.value ?? template;
    const caret = field?.selectionStart ?? text.length;
    const tag = tagAt(text, token, caret);
    if (text.length + tag.length > maxLength) return;
    if (!field) return onChange(text + tag);
    field.focus();
    field.setSelectionRange(caret, caret);
    // As if typed, so that it can be undone.
    document.execCommand('insertText', false, tag);
  }

  function handleBlur({ currentTarget, relatedTarget }: FocusEvent): void {
    if (!currentTarget.contains(relatedTarget)) setFirstWords(null);
  }

  return (
    <fieldset className={styles.words} onBlur={handleBlur}>
      <Field label={t('Words')} hint={hint}>
        {resting && !isEditing ? (
          <button ref={button} type="button" className={styles.resting} onClick={startEditing}>
            <span className="visually-hidden">{t('Words')}: </span>
            {resting}
          </button>
        ) : (
          <TextInput
            ref={input}
            value={template}
            maxLength={maxLength}
            // Left blank, it restores the first words: what was saved meanwhile is only a stump of them.
            onChange={(text) => onChange(text.trim() ? text : (firstWords ?? template))}
            onFocus={() => setFirstWords(firstWords ?? template)}
            onKey={(event) => {
              if (!resting || !endsEditing(event)) return;
              event.preventDefault();
              flushSync(() => setFirstWords(null));
              button.current?.focus();
            }}
          />
        )}
        <div className={styles.tags}>
          {t('Add')}
          {tags.map(({ token, label }) => (
            <button
              key={token}
              type="button"
              onMouseDown={(event) => event.preventDefault()}
              onClick={() => addTag(token)}
            >
              <OvlIcon name="plus" size={12} />
              {label}
            </button>
          ))}
        </div>
      </Field>
    </fieldset>
  );
}
