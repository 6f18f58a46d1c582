// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { stubApi } from '#launcher/testing/render-page.tsx';
import { reportCaughtError } from './error-facts.ts';
import { installRendererErrorReporting } from './error-reporting.ts';
import { IpcError } from './ipc-error.ts';

const reportError = vi.fn();
beforeAll(installRendererErrorReporting);
beforeEach(() => {
  reportError.mockReset();
  stubApi({ reportError });
});
const rejection = (reason: unknown) => Object.assign(new Event('unhandledrejection'), { reason });

test('failures that nobody caught reach the session log, cut to a bearable length', () => {
  const error = new Error('x'.repeat(5000));
  const place = { filename: 'app.js', lineno: 3, colno: 7 };
  window.dispatchEvent(new ErrorEvent('error', { error, message: error.message, ...place }));
  window.dispatchEvent(new ErrorEvent('error'));
  window.dispatchEvent(rejection('no words'));
  expect(reportError.mock.calls.flat()).toEqual([
    { kind: 'error', message: 'x'.repeat(2000), stack: error.stack?.slice(0, 4000), source: 'app.js:3:7' },
    { kind: 'unhandledrejection', message: 'no words' },
  ]);
});

test('a caught failure says where it was caught, and by which request it can be found', () => {
  reportCaughtError(new IpcError('DB_ERROR', 'No rows', 'req-7'), 'page: Sounds');
  expect(reportError.mock.lastCall?.[0]).toMatchObject({
    message: '[page: Sounds] DB_ERROR — No rows (request req-7)',
    source: 'page: Sounds',
  });
});

test('a bridge that is missing or broken makes no second failure', () => {
  reportError.mockImplementation(() => {
    throw new Error('gone');
  });
  expect(() => window.dispatchEvent(rejection('x'))).not.toThrow();
  vi.stubGlobal('api', undefined);
  expect(() => reportCaughtError('x', 'y')).not.toThrow();
  vi.unstubAllGlobals();
});
