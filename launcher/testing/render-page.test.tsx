// @vitest-environment happy-dom
import { useQuery } from '@tanstack/react-query';
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { liveOpts } from '#launcher/data/live.ts';
import { fail } from '#shared/result.ts';
import { renderPage } from './render-page.tsx';

/**
 * Shows nothing but the query's error, so a text on the page proves that the request failed, and
 * how.
 */
const Status = () => <p>{useQuery(liveOpts.status).error?.message}</p>;

// The second half of this promise is checked by the test below: a leftover stub or cached error
// would show "Away" there.
test('a stub answers, and the next test inherits neither it nor the cache', async () => {
  renderPage(<Status />, { api: { getLiveStatus: async () => fail('NOT_FOUND', 'Away') } });
  expect(await screen.findByText('Away')).toBeTruthy();
});

// The fake's request methods are async, so its throw arrives as a rejected request and becomes the
// query's error.
test('a method that wasn’t given fails by its name', async () => {
  renderPage(<Status />);
  expect(await screen.findByText('The test gave no api.getLiveStatus')).toBeTruthy();
});
