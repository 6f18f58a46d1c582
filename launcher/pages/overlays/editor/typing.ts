import type { KeyboardEvent } from 'react';

/** Enter or Escape, unless an input method is using the key. */
export const endsEditing = ({ type, key, nativeEvent }: KeyboardEvent): boolean =>
  type === 'keydown' && !nativeEvent.isComposing && (key === 'Enter' || key === 'Escape');

/** A tag as it goes into `template` at `caret`: with a blank on each side where it would touch a word. */
export function tagAt(template: string, token: string, caret: number): string {
  const before = /\S$/.test(template.slice(0, caret)) ? ' ' : '';
  const after = /^\S/.test(template.slice(caret)) ? ' ' : '';
  return `${before}{${token}}${after}`;
}
