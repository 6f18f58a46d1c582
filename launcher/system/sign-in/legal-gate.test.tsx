// @vitest-environment happy-dom
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { liveStatus } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { LegalCheck, LegalStatus } from '#shared/account/legal.ts';
import { fail, ok } from '#shared/result.ts';
import { useLegalGate } from './legal-gate.tsx';

const status = (version: string, pending: LegalStatus['pending'] = ['terms']): LegalStatus => ({
  documents: [
    { id: 'terms', version, accepted: false },
    { id: 'privacy', version: '1', accepted: true },
  ],
  pending,
});
const api = {
  getLegalCheck: vi.fn<Api['getLegalCheck']>(async () => ({ state: 'checked', status: status('2') })),
  acceptLegal: vi.fn<Api['acceptLegal']>(async () => ok(status('3', []))),
  refreshLegalStatus: async () => ({ state: 'checked', status: status('3') }),
  getAppVersion: async () => ({ version: '1.0.0', dev: false }),
  getLiveStatus: vi.fn(async () => ok(liveStatus())),
} satisfies ApiStubs;

const onSignOut = vi.fn();
const Application = ({ userId }: { userId: string }) =>
  useLegalGate(userId, onSignOut) ?? <p>The application</p>;
const open = () => renderPage(<Application userId="mira" />, { api });
afterEach(() => {
  vi.clearAllMocks();
});
async function agree() {
  fireEvent.click(await screen.findByRole('checkbox'));
  fireEvent.click(screen.getByRole('button', { name: /Agree and continue/ }));
}

test('terms that changed while they were being read are to be agreed to once more', async () => {
  api.acceptLegal.mockResolvedValueOnce(fail('LEGAL_VERSION_MISMATCH', ''));
  open();
  await agree();
  await waitFor(() => expect((screen.getByRole('checkbox') as HTMLInputElement).checked).toBe(false));
  expect(api.acceptLegal).toHaveBeenLastCalledWith([{ id: 'terms', version: '2' }]);
  await waitFor(() => expect(document.activeElement).toBe(screen.getByRole('checkbox')));
  await agree();
  expect(await screen.findByText('The application')).toBeTruthy();
  expect(api.acceptLegal).toHaveBeenLastCalledWith([{ id: 'terms', version: '3' }]);
});

test.each<[string, LegalCheck]>([
  ['a check that failed', { state: 'failed' }],
  ['nothing new', { state: 'checked', status: status('2', []) }],
])('%s keeps nobody out', async (_case, check) => {
  api.getLegalCheck.mockResolvedValueOnce(check);
  open();
  expect(await screen.findByText('The application')).toBeTruthy();
});

test('whoever signs out during a stream is asked first', async () => {
  api.getLiveStatus.mockResolvedValueOnce(ok(liveStatus({ state: 'connected' })));
  open();
  await screen.findByText('Quitting ends your LIVE connection and stops gifts.');
  fireEvent.click(screen.getByRole('button', { name: 'Sign out' }));
  expect(onSignOut).not.toHaveBeenCalled();
  fireEvent.click(screen.getByRole('button', { name: 'Log Out' }));
  expect(onSignOut).toHaveBeenCalledOnce();
});
