// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderPage, renderPageHook } from '#launcher/testing/render-page.tsx';
import type { ManifestField } from './command-params.ts';
import { FieldControl, useFieldHint } from './field-control.tsx';

/**
 * Values and labels are both the index as text, so only the number of options matters.
 */
const options = (length: number) =>
  Array.from({ length }, (_, index) => ({ value: `${index}`, label: `${index}` }));

// Rows two and three lack what their control needs, a maximum and options, so they fall back to
// the stepper's spinbutton. Eight options still make chips, a group; nine make a combobox.
test.each<[string, Omit<ManifestField, 'name'>]>([
  ['slider', { type: 'number', minimum: 0, maximum: 9, ui: { control: 'slider' } }],
  ['spinbutton', { type: 'number', minimum: 0, ui: { control: 'slider' } }],
  ['spinbutton', { type: 'number', ui: { control: 'segmented' } }],
  ['radiogroup', { type: 'number', options: options(3), ui: { control: 'segmented' } }],
  ['group', { type: 'select', options: options(8) }],
  ['combobox', { type: 'select', options: options(9) }],
  ['switch', { type: 'boolean' }],
  ['textbox', { type: 'both', options: options(2) }],
])('a %s for %j', (role, field) => {
  renderPage(<FieldControl field={{ name: 'size', ...field }} value="" onChange={() => {}} />);
  // Anchored at the start only, as a control's name may go on after the label.
  expect(screen.queryByRole(role, { name: /^size/ })).not.toBeNull();
});

// The suffix goes with a maximum: a minimum alone gives "At least 0" without the s.
test.each([
  [{ minimum: 0, maximum: 1000 }, '0 to 1000 s'],
  [{ minimum: 0 }, 'At least 0'],
  [{ maximum: 9 }, 'At most 9 s'],
  [{}, undefined],
])('the hint for %j is %s', (bounds, hint) => {
  const { result } = renderPageHook(useFieldHint);
  expect(result.current({ name: 'time', type: 'number', ui: { suffix: 's' }, ...bounds })).toBe(hint);
});
