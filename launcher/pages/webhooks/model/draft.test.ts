/*
 * Pins down which problem a draft reports first and what remains of a draft when it is saved. The
 * cases overlay a few fields on NEW_DRAFT, whose trigger is 'gift', so the chat command counts
 * only where a case changes the trigger.
 */
import { expect, test } from 'vitest';
import { checkDraft, NEW_DRAFT, savePayload } from './draft.ts';

test.each([
  [{ url: ' ' }, 'Enter a URL.'],
  [{ url: 'http://' }, 'URL is not valid.'],
  [{ url: 'localhost:7474/hook' }, 'URL must start with http:// or https://'],
  [{ url: 'ftp://a.lan', trigger: 'chat_command' }, 'URL must start with http:// or https://'],
  [{ url: 'http://a.lan', trigger: 'chat_command', chatCommand: ' ' }, 'Enter the chat command to match.'],
  [{ url: ' HTTPS://a.lan ' }, undefined],
] as const)('the first problem of %j', (fields, message) => {
  // A draft without problems gives null, which the optional chaining turns into the undefined that
  // the table expects.
  expect(checkDraft({ ...NEW_DRAFT, ...fields })?.message).toBe(message);
});

test('a draft is saved tidied, without what its other triggers left behind', () => {
  const draft = { ...NEW_DRAFT, name: '  ', url: ' http://a.lan ', giftId: 'rose', chatCommand: ' !Hype ' };
  expect(savePayload(draft)).toMatchObject({
    name: null,
    url: 'http://a.lan',
    giftId: 'rose',
    chatCommand: null,
  });
  expect(savePayload({ ...draft, trigger: 'chat_command', name: 'x'.repeat(90) })).toMatchObject({
    name: 'x'.repeat(80),
    giftId: null,
    chatCommand: '!hype',
  });
});
