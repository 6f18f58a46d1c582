// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { forgetAccountData } from '#launcher/data/query-client.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { deferred } from '#launcher/testing/deferred.ts';
import type { Api } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { fail } from '#shared/result.ts';
import { useLibraryUpload } from './use-library-upload.ts';

test('after a log-out the rest of a batch never reaches the next account', async () => {
  // Settled by hand, so the first upload stays open while the log-out happens.
  const answer = deferred<Awaited<ReturnType<Api['uploadAudioFile']>>>();
  const uploadAudioFile = vi.fn<Api['uploadAudioFile']>(() => answer.promise);
  const toast = vi.spyOn(notify, 'error');
  const { result, unmount } = renderPageHook(useLibraryUpload, { api: { uploadAudioFile } });
  let batch: Promise<void> | undefined;
  await act(async () => {
    batch = result.current.drop(['one.wav', 'two.wav'].map((name) => new File(['sound'], name)));
  });
  // The log-out has to fall in the middle of the batch, so the first file must be on its way
  // before it.
  await vi.waitFor(() => expect(uploadAudioFile).toHaveBeenCalledOnce());
  act(() => forgetAccountData());
  unmount();
  // Only now does the loop get to the second file, and by then the account check fails.
  answer.resolve(fail('UNAUTHORIZED', ''));
  await batch;
  expect(uploadAudioFile).toHaveBeenCalledOnce();
  // An unmounted hook reports errors as a toast, but here `drop` resolves to null because the
  // account has changed.
  expect(toast).not.toHaveBeenCalled();
});
