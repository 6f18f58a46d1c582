// @vitest-environment happy-dom
import { fireEvent, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { waitingToasts } from '#launcher/kit/toast/notify.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import { checkMessage } from '#shared/tts/message-check.ts';
import { INITIAL_TTS_SETTINGS } from '#shared/tts/settings.ts';
import { SpamStep } from './text-steps.tsx';

afterEach(() => waitingToasts.set([]));

/** Pastes into the saved list "spoiler, leak" and leaves the field. */
async function paste(text: string, at: number, end: number) {
  const settings = { ...INITIAL_TTS_SETTINGS, blockedWords: ['spoiler', 'leak'] };
  const onChange = vi.fn();
  renderPage(<SpamStep settings={settings} result={checkMessage('', settings)} onChange={onChange} />);
  const field = screen.getByLabelText<HTMLInputElement>('Blocked words, separated by commas');
  // The test page has no editing commands.
  document.execCommand = (_command, _showsUi, inserted = '') => {
    const { value, selectionStart, selectionEnd } = field;
    const changed = value.slice(0, selectionStart ?? 0) + inserted + value.slice(selectionEnd ?? 0);
    return fireEvent.change(field, { target: { value: changed } });
  };
  field.focus();
  field.setSelectionRange(at, end);
  await userEvent.paste(text);
  await userEvent.tab();
  return onChange.mock.calls[0]?.[0].blockedWords;
}

test.each([
  ['dumb\r\n\r\nidiot face\r\n', 0, 0, ['dumb', 'idiot face', 'spoiler', 'leak']],
  ['dumb\nmoron', 7, 7, ['spoiler', 'dumb', 'moron', 'leak']],
  ['dumb, ', 0, 0, ['dumb', 'spoiler', 'leak']],
  ['dumb\nmoron', 3, 3, ['spoiler', 'dumb', 'moron', 'leak']],
  ['馬鹿、阿呆', 3, 3, ['spoiler', '馬鹿', '阿呆', 'leak']],
  ['dumb\nmoron', 7, 9, ['spoiler', 'dumb', 'moron', 'leak']],
])('%j pasted over %i to %i gives the blocked words %j', async (text, at, end, words) => {
  expect(await paste(text, at, end)).toEqual(words);
});

test('a list that is too long is cut, which a toast says', async () => {
  const words = Array.from({ length: 200 }, (_, n) => `w${n}`);
  expect(await paste(words.join('\n'), 0, 0)).toEqual(words);
  expect(waitingToasts.get()).toMatchObject([{ title: 'Blocked words', description: 'At most 200' }]);
});
