// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import { crashError, decodeRendererCrash } from './crash-record.ts';

/**
 * Builds the hash in the form the decoder reads: the key, an equals sign, then the record as
 * URI-encoded JSON.
 */
const hashOf = (record: unknown) => `#qs-crash=${encodeURIComponent(JSON.stringify(record))}`;

// An unresponsive window has its own wording, so its exit code 5 never shows. A missing exit code
// drops that part of the message, and a reason of 100 characters is cut to 64.
test.each([
  [{ reason: 'oom', exitCode: 137, at: 1 }, 'render-process-gone · reason: oom · exit code 137'],
  [{ reason: 'killed', at: 1 }, 'render-process-gone · reason: killed'],
  [{ reason: 'unresponsive', exitCode: 5, at: 1 }, 'unresponsive · restarted after it stopped responding'],
  [{ reason: 'x'.repeat(100), at: 1 }, `render-process-gone · reason: ${'x'.repeat(64)}`],
])('the crash %o reads "%s"', (record, message) => {
  const crash = decodeRendererCrash(hashOf(record));
  // The template prints an Error as its name, a colon and its message. The `&&` lets a null crash
  // fail the comparison instead of throwing inside `crashError`.
  expect(crash && `${crashError(crash)}`).toBe(`RendererCrash: ${message}`);
});

// The rows stop at different checks: no key, broken JSON, a null record whose `reason` can't be
// read, a reason that is no string, and a missing time.
test.each([
  '',
  '#kit',
  '#qs-crash=%7Bbroken',
  hashOf(null),
  hashOf({ reason: 1, at: 1 }),
  hashOf({ reason: 'oom' }),
])('the address "%s" speaks of no crash', (hash) => expect(decodeRendererCrash(hash)).toBeNull());

// The taken crash lives in a module variable, so the test below needs a newly evaluated module,
// which its dynamic import then gets.
beforeEach(() => vi.resetModules());

test('a crash is told once for each page load, and leaves the address', async () => {
  const { takeRendererCrash } = await import('./crash-record.ts');
  location.hash = hashOf({ reason: 'oom', at: 1 });
  const crash = takeRendererCrash();
  expect(crash).toEqual({ reason: 'oom', exitCode: null, at: 1 });
  expect(location.hash).toBe('');
  // The hash is already empty here, so the same object can only come from what the first call
  // kept.
  expect(takeRendererCrash()).toBe(crash);
});
