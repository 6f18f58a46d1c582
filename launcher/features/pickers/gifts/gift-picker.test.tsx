// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { Gift } from '#shared/games/catalogue.ts';
import { FittedGiftPicker } from './fitted-gift-picker.tsx';
import { GiftPicker } from './gift-picker.tsx';

/**
 * The name doubles as the id, so tests choose a gift by its name.
 */
const gift = (name: string, coinValue: number, rest?: Partial<Gift>): Gift => ({
  id: name,
  name,
  coinValue,
  isActive: true,
  availability: 'available',
  platform: 'tiktok',
  streakable: true,
  ...rest,
});
/**
 * Out of price order on purpose of the sort checks. Carp is retired and Gem is of another
 * platform, so four gifts are offered, or five while the retired Drum is chosen.
 */
const gifts = [
  gift('Lion', 1000),
  gift('Rose', 1),
  gift('Heart', 0),
  gift('Rosa', 99, { availability: 'unavailable' }),
  gift('Drum', 100, { isActive: false }),
  gift('Carp', 5, { isActive: false }),
  gift('Gem', 5, { platform: 'youtube' }),
];
/**
 * Names in document order, so comparing them checks the sorting too. The "Any gift" tile is
 * included.
 */
const tiles = () => [...document.querySelectorAll('[data-item] strong')].map((name) => name.textContent);
/**
 * Anchored at the start only, since the price or a warning follows the name.
 */
const tile = (name: string) => screen.getByRole('button', { name: new RegExp(`^${name}`) });

test('search, band and sort narrow the gifts on sale; a retired one stays while it is chosen', async () => {
  renderPage(<GiftPicker gifts={gifts} platform="tiktok" value="Drum" onChange={() => {}} sortable />);
  expect(tiles()).toEqual(['Any gift', 'Heart', 'Rose', 'Rosa', 'Drum', 'Lion']);

  await userEvent.click(screen.getByLabelText('Sort gifts: Cheapest first'));
  await userEvent.click(screen.getByText('A–Z'));
  // The count of 5 includes Drum. The leading blank and the capitals must not matter to the
  // search.
  await userEvent.type(screen.getByPlaceholderText('Search 5 gifts'), ' ROS');
  expect(tiles()).toEqual(['Any gift', 'Rosa', 'Rose']);
  // Each label runs straight into its count: All 2, 1 coin 1, 2–99 1, and 0 for the two upper
  // bands.
  expect(screen.getByLabelText('Gift price').textContent).toBe('All 21 coin 12–99 1100–999 01,000+ 0');

  // This finds the chip of the top band, which is a button too.
  await userEvent.click(tile('1,000'));
  expect(tiles()).toEqual(['Any gift']);
  screen.getByText('No gifts match your search.');
});

function Toggling() {
  // Undefined at first, so not even "Any gift" is pressed.
  const [value, setValue] = useState<string | null>();
  const used = new Map([['Rosa', 'Jump']]);
  return (
    <GiftPicker gifts={gifts} platform="tiktok" value={value} onChange={setValue} usedGifts={used} toggles />
  );
}

test('a double-click chooses the gift; only a later press goes back to any gift', async () => {
  renderPage(<Toggling />);
  const pressed = () => document.querySelector('[data-item][aria-pressed=true] strong')?.textContent;
  expect(pressed()).toBeUndefined();
  expect(tile('Rosa').title).toBe('Rosa · 99 coins · Already mapped to Jump · Unavailable in your country');
  // If the second click counted as a press of its own, it would toggle the choice back.
  await userEvent.dblClick(tile('Rosa'));
  expect(pressed()).toBe('Rosa');
  await userEvent.click(tile('Rosa'));
  expect(pressed()).toBe('Any gift');
});

test('the fitted picker leads with any gift and the chosen one only while nothing is filtered', async () => {
  const onChange = vi.fn();
  renderPage(<FittedGiftPicker gifts={gifts} platform="tiktok" value="Rosa" onChange={onChange} />);
  expect(tiles()).toEqual(['Any gift', 'Rosa', 'Heart', 'Rose', 'Lion']);
  await userEvent.type(screen.getByLabelText('Search gifts'), 'ros');
  // With a query, Rosa loses its lead and price order returns: 1 before 99.
  expect(tiles()).toEqual(['Rose', 'Rosa']);
  // Heart at 0 and Rose at 1 make 2, as this picker's counts ignore the search.
  screen.getByRole('radio', { name: '1 coin 2' });
  await userEvent.click(tile('Rosa'));
  // Without toggling, pressing the chosen gift reports its id again, not null.
  expect(onChange).toHaveBeenCalledExactlyOnceWith('Rosa');
});

test('a chosen gift that left the catalogue is not taken for any gift', () => {
  renderPage(<FittedGiftPicker gifts={gifts} platform="tiktok" value="Gone" onChange={() => {}} />);
  screen.getByText('Selected: Unavailable');
});
