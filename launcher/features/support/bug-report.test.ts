/*
 * Checks the two stores that the support views share, the bridge and the drafts. Both live in
 * their modules, so what one test leaves behind is there for the next; the first two tests
 * therefore undo what they registered.
 */
import { expect, test, vi } from 'vitest';
import { bugReportBridge as bridge } from './bug-report-bridge.ts';
import { drafts } from './drafts.ts';

test('the button stays hidden until the last view lets it go, and no view lets go twice', () => {
  const [first, second] = [bridge.hideFab(), bridge.hideFab()];
  first();
  // The repeated undo does nothing: the count goes from 2 to 1 and stays there.
  first();
  expect(bridge.snapshot().fabHidden).toBe(1);
  second();
  expect(bridge.snapshot().fabHidden).toBe(0);
});

test('a support page that leaves late takes nothing from the one that has come', () => {
  const [old, present] = [vi.fn(), vi.fn()];
  const leave = bridge.setMessageTeam(old);
  const leavePresent = bridge.setMessageTeam(present);
  // The handler is no longer `old`, so this undo leaves `present` in place.
  leave();
  expect(bridge.messageTeam()).toBe(true);
  expect([old, present].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
  leavePresent();
  expect(bridge.messageTeam()).toBe(false);
});

test('what was written waits for its writer, and for nobody else', () => {
  drafts.setOwner('mira');
  drafts.setReply('ticket', ' Still broken ');
  drafts.noteFailedUploads('ticket', 2);
  // Naming the same owner again clears nothing; only the change to `noa` below does.
  drafts.setOwner('mira');
  expect(drafts.anyUnsent()).toBe('Still broken');
  expect([drafts.takeFailedUploads('other'), drafts.takeFailedUploads('ticket')]).toEqual([0, 2]);
  expect(drafts.takeFailedUploads('ticket')).toBe(0);

  drafts.requestCompose();
  drafts.setOwner('noa');
  expect([drafts.anyUnsent(), drafts.takeCompose()]).toEqual([undefined, false]);
});
