/*
 * Checks which gate a build meets for a given service status: maintenance comes before an outdated
 * version, and development builds are exempt from the version check alone.
 */
import { expect, test } from 'vitest';
import type { AppStatus } from '#shared/app/content.ts';
import { gateKind } from './gate-kind.ts';

const status = (active: boolean, minDesktopVersion?: string) =>
  ({ maintenance: { active }, minDesktopVersion }) as AppStatus;

// Parts compare as numbers, so 1.9.0 is below 1.10 although it sorts after it as text. A beta
// counts as its release, and a minimum that is missing or unreadable keeps nobody out.
test.each([
  ['1.9.0', '1.10', 'update-required'],
  ['1.10.0', '1.10', null],
  ['2.0.0-beta.1', '2.0.0', null],
  ['1.0.0', undefined, null],
  ['1.0.0', 'soon', null],
])('version %s where %s is the oldest that may come in: %s', (version, minimum, kind) => {
  expect(gateKind(status(false, minimum), { version, dev: false })).toBe(kind);
  expect(gateKind(status(false, minimum), { version, dev: true })).toBeNull();
  expect(gateKind(status(true, minimum), { version, dev: false })).toBe('maintenance');
});

test('without an answer everybody comes in', () => expect(gateKind(undefined, undefined)).toBeNull());
