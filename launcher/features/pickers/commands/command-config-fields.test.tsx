// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ComponentProps } from 'react';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { ok } from '#shared/result.ts';
import { CommandConfigFields } from './command-config-fields.tsx';
import type { CommandConfigValue } from './config-value.ts';

/**
 * The code is the lowercased name and the id the name itself, so tests can find a command by the
 * text they see. Members in rest win over these defaults.
 */
const command = (name: string, rest?: Partial<GameCommand>): GameCommand => ({
  id: name,
  gameId: 'game',
  code: name.toLowerCase(),
  name,
  enabled: true,
  ...rest,
});
/**
 * A JSON text, as commandFields expects. The numeric default 3 becomes the string "3", while the
 * null default of "who" is dropped, so that field brings no parameter.
 */
const fields = JSON.stringify([
  { name: 'count', type: 'number', defaultValue: 3, minimum: 1, maximum: 9 },
  { name: 'who', type: 'text', defaultValue: null },
]);
/**
 * Twenty-one guests are one more than the folding threshold of 20, just enough for their category
 * to start folded.
 */
const commands = [
  command('Crate', { fields }),
  command('Bomb', { fields }),
  command('Retired', { enabled: false }),
  ...Array.from({ length: 21 }, (_, index) => command(`Guest ${index}`, { category: 'Rizov Uzirevu' })),
];
/**
 * The count of 7 differs from the default of 3, so a test can tell restored parameters from fresh
 * defaults.
 */
const stored: CommandConfigValue = {
  gameId: 'game',
  commandId: 'Crate',
  commandParams: { count: '7' },
  recurrence: 1,
  delayMs: 0,
};

type Props = ComponentProps<typeof CommandConfigFields<CommandConfigValue>>;

/**
 * The form keeps no value of its own, so this stands in for an owner that stores each change and
 * hands it back. Without it a second press would still see the first value.
 */
function Owner({ value: first, onChange, ...props }: Props) {
  const [value, setValue] = useState(first);
  const change = (next: CommandConfigValue) => {
    onChange(next);
    setValue(next);
  };
  return <CommandConfigFields {...props} value={value} onChange={change} />;
}

/**
 * Resolves once the commands have loaded and the form is drawn. The returned function reads the
 * latest value passed to onChange, or undefined if there was no call.
 */
async function openForm(props: Partial<Props> = {}) {
  const onChange = vi.fn<Props['onChange']>();
  renderPage(<Owner value={stored} onChange={onChange} {...props} />, {
    api: { getGameCommands: async () => ok(commands) },
  });
  await screen.findByText('Command');
  return () => onChange.mock.lastCall?.[0];
}
const press = (text: string) => userEvent.click(screen.getByText(text));

test('another command brings its defaults, the first one its stored parameters, and a second press none', async () => {
  const latest = await openForm();
  await press('Bomb');
  expect(latest()).toEqual({ ...stored, commandId: 'Bomb', commandParams: { count: '3' } });
  // The second click of a double click must not count, or it would take back the choice made by
  // the first.
  await userEvent.dblClick(screen.getByText('Crate'));
  expect(latest()).toEqual(stored);
  // A separate press on the chosen row does count, and clears the command together with its
  // parameters.
  await press('Crate');
  expect(latest()).toEqual({ ...stored, commandId: null, commandParams: {} });
});

test('a large category starts folded, opens for a search, and remembers a toggle', async () => {
  await openForm();
  const isOpen = () => screen.queryByText('Guest 20') !== null;
  const search = screen.getByPlaceholderText('Search commands…');
  expect(isOpen()).toBe(false);
  await userEvent.type(search, 'guest');
  // The category is held open by the search here, so this press must leave no toggle behind; the
  // list is folded again once the search is cleared.
  await press('Rizov Uzirevu');
  expect(isOpen()).toBe(true);
  await userEvent.clear(search);
  expect(isOpen()).toBe(false);
  await press('Rizov Uzirevu');
  // No guest's name has an "x", so the row can only be back if Escape emptied the search and the
  // earlier toggle survived it.
  await userEvent.type(search, 'x{Escape}');
  expect(isOpen()).toBe(true);
});

test('the folding list stays open over a command that is gone, and hands the focus on when it folds', async () => {
  // A disabled command counts as gone, which keeps the list open and leaves out the button that
  // would close it.
  await openForm({ collapsibleBrowser: true, value: { ...stored, commandId: 'Retired' } });
  expect(screen.queryByText('Done')).toBeNull();
  await press('Bomb');
  expect(document.activeElement?.textContent).toBe('Change');
  expect(screen.queryByText('Crate')).toBeNull();
});

test('numbers can be emptied and typed anew, and never leave their bounds', async () => {
  const latest = await openForm();
  for (const [label, text] of [
    ['Recurrence', '5.7'],
    ['Delay', '700000'],
    ['count', '50'],
  ] as const) {
    // Clearing leaves the focus in the field, so the keys that follow land there. It also passes
    // through the empty state, which must not spoil the number typed next.
    await userEvent.clear(screen.getByLabelText(label));
    await userEvent.keyboard(text);
  }
  // 5.7 keeps its whole part, 700000 stops at the upper limit of 600000, and 50 stops at the
  // field's own maximum of 9, stored as text.
  expect(latest()).toMatchObject({ recurrence: 5, delayMs: 600_000, commandParams: { count: '9' } });
});

test('a disabled form takes no choice', async () => {
  const latest = await openForm({ disabled: true });
  await press('Bomb');
  expect(latest()).toBeUndefined();
});
