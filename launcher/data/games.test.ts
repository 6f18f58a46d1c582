// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openLayer } from '#launcher/kit/layers/stack.ts';
import { done } from '#launcher/testing/fixtures.ts';
import type { Api } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { ok } from '#shared/result.ts';
import { useRemoveUserGame, useUserGames } from './games.ts';

test('a removed game leaves the library once the dialog that may edit it is closed', async () => {
  const getUserGames = vi.fn<Api['getUserGames']>(async () => ok([]));
  getUserGames.mockResolvedValueOnce(ok([{ gameId: 'isles', sortOrder: 0 }]));
  const { result } = renderPageHook(() => ({ library: useUserGames().data, remove: useRemoveUserGame() }), {
    api: { getUserGames, removeUserGame: async () => done },
  });
  await vi.waitFor(() => expect(result.current.library).toHaveLength(1));
  const closeEditor = openLayer(document.createElement('dialog'));
  await act(() => result.current.remove.mutateAsync('isles'));
  expect(result.current.library).toHaveLength(1);
  act(closeEditor);
  await vi.waitFor(() => expect(result.current.library).toHaveLength(0));
});
