// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { heldWrites, pass } from '#launcher/data/saving/testing/held-writes.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { useAddFlow } from './add-flow.ts';

// Two mounted hooks stand for two pages: they share the set of running adds, but each has its own
// errors.
test('each game is added once at a time, also across pages, and keeps its own failure', async ({
  onTestFinished,
}) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const service = heldWrites<string>();
  const open = () => renderPageHook(() => useAddFlow(({ id }) => service.send(id), 'inline')).result;
  const [library, news] = [open(), open()];
  const add = (page: typeof library, id: string) =>
    act(() => void page.current.add(partial<CatalogGame>({ id })));

  add(library, 'isles');
  add(library, 'rally');
  // `isles` is already under way from the other page, so this call returns before it sends
  // anything.
  add(news, 'isles');
  await service.refuse('rally');
  expect(service.sent).toEqual(['isles', 'rally']);
  expect([...news.current.adding]).toEqual(['isles']);
  await service.accept('isles');
  // The add has ended for both pages, while the refusal of `rally` stays with the page that asked
  // for it.
  expect(library.current.adding.size).toBe(0);
  expect([...library.current.errors]).toEqual([['rally', 'Refused rally']]);

  // A new attempt clears the old message as it starts, without waiting for the outcome.
  add(library, 'rally');
  await pass();
  expect(library.current.errors.size).toBe(0);
});
