// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { NumberInput, Stepper } from './number-input.tsx';
import { Select } from './select.tsx';
import { TextInput } from './text-input.tsx';

// Unmounts what a test rendered. A leftover form would give the next test two inputs labelled
// "Field", and getByLabelText throws on more than one match.
afterEach(cleanup);
const field = <E extends HTMLElement = HTMLInputElement>(name = 'Field') => screen.getByLabelText<E>(name);

/**
 * Stores the tidied text instead of the typed one, so the value it passes down differs from what
 * the field shows: for "Mira P " it holds "mira p".
 */
function NameForm({ tidy }: { tidy: (text: string) => string }) {
  const [value, setValue] = useState('');
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault();
        setValue('');
      }}
    >
      <TextInput label="Field" value={value} onChange={(text) => setValue(tidy(text))} />
    </form>
  );
}

test('a text stays as typed until the field is left, also when its owner tidies it', async () => {
  render(<NameForm tidy={(text) => text.trim().toLowerCase()} />);
  await userEvent.type(field(), 'Mira P ');
  expect(field().value).toBe('Mira P ');
  await userEvent.tab();
  expect(field().value).toBe('mira p');
});

test('an owner that empties the field is obeyed at once', async () => {
  render(<NameForm tidy={(text) => text.trim()} />);
  // Before Enter the owner holds "spoiler" and the field "spoiler "; submitting sets "", which
  // shows although the field still has the focus.
  await userEvent.type(field(), 'spoiler {Enter}');
  expect(field().value).toBe('');
});

test('a filter waits until an input method has composed', () => {
  const onChange = vi.fn();
  render(<TextInput label="Field" value="" onChange={onChange} clean={(text) => text.replace(/\W/g, '')} />);
  // The filter would drop the blank and か, but it has to leave a text alone that is still being
  // composed.
  fireEvent.input(field(), { target: { value: 'Ann か' }, isComposing: true });
  expect(field().value).toBe('Ann か');
  // Runs the filter on the whole text: \W matches the blank and か, which leaves "Ann".
  fireEvent.compositionEnd(field());
  expect(field().value).toBe('Ann');
  expect(onChange).toHaveBeenLastCalledWith('Ann');
});

function AmountForm({ onChange }: { onChange: (value: number) => void }) {
  const [value, setValue] = useState(50);
  const change = (next: number) => {
    onChange(next);
    setValue(next);
  };
  return <NumberInput label="Field" value={value} min={0} max={100} onChange={change} />;
}

// The second column is what the owner hears, a repeated number left out. "250" gives 2, 25 and
// then 250 held to the maximum of 100. "7,6" gives 7, nothing new for "7,", then 7.6 rounded to 8.
// "abc" is never a number, so 50 comes back.
test.each([
  ['250', [2, 25, 100], '100'],
  ['7,6', [7, 8], '8'],
  ['-3', [0], '0'],
  ['abc', [], '50'],
])('a number typed as "%s" is allowed at every moment, and tidy afterwards', async (typed, heard, left) => {
  const onChange = vi.fn();
  render(<AmountForm onChange={onChange} />);
  await userEvent.clear(field());
  await userEvent.type(field(), typed);
  expect(field().value).toBe(typed);
  expect(onChange.mock.calls.flat()).toEqual(heard);
  await userEvent.tab();
  expect(field().value).toBe(left);
});

test('a stepper stops at its ends, by mouse and by keyboard', async () => {
  const onChange = vi.fn();
  render(<Stepper label="Field" value={25} min={1} max={25} onChange={onChange} />);
  expect(screen.getByLabelText<HTMLButtonElement>('More').disabled).toBe(true);
  await userEvent.type(field(), '{ArrowUp}');
  expect(onChange).not.toHaveBeenCalled();
  await userEvent.type(field(), '{ArrowDown}');
  expect(onChange).toHaveBeenCalledExactlyOnceWith(24);
});

test('a list is opened, searched and closed by keyboard', async () => {
  const onChange = vi.fn();
  const options = ['Rose', 'Wave', 'Wand', 'Comet'].map((label) => ({ value: label, label }));
  render(<Select label="Gift" options={options} value="Rose" onChange={onChange} />);
  screen.getByRole('combobox').focus();
  await userEvent.keyboard('{ArrowDown}');
  expect(document.activeElement?.textContent).toBe('Rose');
  // "w" and "wa" stop at Wave, the first match; "wan" moves on to Wand.
  await userEvent.keyboard('wan');
  expect(document.activeElement?.textContent).toBe('Wand');
  await userEvent.keyboard('{Enter}');
  expect(onChange).toHaveBeenCalledExactlyOnceWith('Wand');
  expect(document.activeElement).toBe(screen.getByRole('combobox'));
});

// With a scale the owner holds the shown number times the scale: 1500 over 1000 shows as 1.5, and
// a maximum of 600 counts in shown units, hence 600_000. A separator groups thousands or marks
// decimals depending on the field: "2.345" is 2345 over 5, but 2.3 over 2.5.
test.each([
  ['2.345{Enter}', { value: 5 }, [2345]],
  ['2.345{Enter}', { value: 2.5 }, [2.3]],
  ['1.9{Enter}', { value: 5, whole: true }, [1]],
  ['10,000{Tab}', { value: 15 }, [10_000]],
  ['86,400{Enter}', { value: 0, scale: 1000 }, [86_400_000]],
  ['2.3456{Enter}', { value: 1500, scale: 1000, step: 0.1 }, [2346]],
  ['2,500{Enter}', { value: 1500, scale: 1000, step: 0.1 }, [2500]],
  ['700{Enter}', { value: 1500, scale: 1000, max: 600 }, [600_000]],
  ['{ArrowUp}', { value: 1500, scale: 1000, step: 0.1 }, [1600]],
  ['40{ArrowUp}', { value: 5 }, [41]],
  ['40{Escape}{Tab}', { value: 5 }, []],
  ['many{Enter}', { value: 5 }, []],
])('a stepper that commits on leaving takes "%s" over %o as %o', async (keys, props, heard) => {
  const onChange = vi.fn();
  render(<Stepper label="Field" commitOnLeave onChange={onChange} {...props} />);
  await userEvent.clear(field());
  await userEvent.keyboard(keys);
  // One entry per case at most: nothing is heard while typing, and the arrow after "40" reports 41
  // without a 40 before it.
  expect(onChange.mock.calls.flat()).toEqual(heard);
});

test('Escape over a typed number stays in the stepper; the next one goes on to the dialog', async () => {
  const reachedDialog = vi.fn();
  render(
    <dialog open onKeyDown={({ key }) => key === 'Escape' && reachedDialog()}>
      <Stepper label="Field" commitOnLeave value={5} onChange={() => {}} />
    </dialog>,
  );
  // Types behind the 5, so the field shows "50" until Escape brings back "5".
  await userEvent.type(field(), '0{Escape}');
  expect([field().value, reachedDialog.mock.calls.length]).toEqual(['5', 0]);
  await userEvent.keyboard('{Escape}');
  expect(reachedDialog).toHaveBeenCalledOnce();
});
