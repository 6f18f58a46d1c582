/*
 * Edits an overlay's name in place: each change goes up through `onChange` as it is typed, and
 * `onClose` tells whether a key or the loss of focus ended the editing.
 */
import { useEffect, useRef, useState } from 'react';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useT } from '#launcher/kit/text.ts';
import { OVERLAY_NAME_MAX_LENGTH } from '#shared/stream-overlays/limits.ts';
import { endsEditing } from './typing.ts';

interface Props {
  name: string;
  onChange: (name: string) => void;
  onClose: (by: 'key' | 'blur') => void;
}

/** Left blank, it restores the name that it opened with: what was saved meanwhile is only a stump of it. */
export function NameField({ name, onChange, onClose }: Props) {
  const t = useT();
  const input = useRef<HTMLInputElement>(null);
  // This state is never set, so it keeps the name of the first render while `name` follows the
  // typing.
  const [firstName] = useState(name);
  useEffect(() => {
    input.current?.focus();
    input.current?.select();
  }, []);

  return (
    <TextInput
      ref={input}
      label={t('Overlay name')}
      maxLength={OVERLAY_NAME_MAX_LENGTH}
      value={name}
      onChange={(text) => onChange(text.trim() ? text : firstName)}
      onBlur={() => onClose('blur')}
      onKey={(event) => {
        // Other keys, and an Enter that confirms an input method's word, stay with the input.
        if (!endsEditing(event)) return;
        event.preventDefault();
        onClose('key');
      }}
    />
  );
}
