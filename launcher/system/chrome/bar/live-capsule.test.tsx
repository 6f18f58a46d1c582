// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ReactNode } from 'react';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { useTellsLiveFailure } from '#launcher/features/live/told-failure.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { CapsuleKind } from './capsule-kind.ts';
import { capsuleKind } from './capsule-kind.ts';
import { formatGiftValue } from './capsule-text.ts';
import { placeCallout } from './error-callout.tsx';
import { LiveCapsule } from './live-capsule.tsx';

const off = { state: 'disconnected', isConnecting: false } as const;

test.each([
  [{ state: 'connected', isConnecting: false }, 'mira', 'an old error', 'live'],
  [{ state: 'reconnecting', isConnecting: true }, 'mira', null, 'reconnecting'],
  [{ state: 'disconnected', isConnecting: true }, 'mira', 'an old error', 'connecting'],
  [off, 'mira', 'The account isn’t ONLINE', 'err-offline'],
  [off, 'mira', 'You are not live.', 'err-offline'],
  [off, 'mira', 'not livestreaming today', 'err-generic'],
  [off, null, 'Twitch channel not found: x', 'err-notfound'],
  [off, 'mira', null, 'off'],
  [off, null, null, 'nohandle'],
] as const)('%o as %s after "%s" is "%s"', (live, handle, error, kind) => {
  expect(capsuleKind(live, handle, error)).toBe(kind);
});

test.each([
  [99_999, '99,999'],
  [123_400, '123.4K'],
])('a gift value of %i reads %s', (value, text) => expect(formatGiftValue(value)).toBe(text));

test.each([
  ['hangs from the capsule', [100, 300, 1100], { left: 0, arrow: 194 }],
  ['keeps off the window’s edge', [900, 1000, 1100], { left: -134, arrow: 228 }],
  ['keeps its arrow', [100, 500, 1100], { left: 0, arrow: 290 }],
] as const)('the callout %s', (_, [left, centre, width], place) => {
  expect(placeCallout(left, centre, width)).toEqual(place);
});

const model = {
  kind: 'err-generic',
  platform: 'tiktok',
  handle: 'mira',
  error: 'The relay is busy',
  isEnding: false,
  startedAt: null,
  giftValue: null,
  giftUnit: 'diamonds',
} as const;

test('a failure that was closed stays closed through the next attempt; another one shows', async () => {
  // Longer than its line, so the callout has to say it.
  vi.spyOn(Element.prototype, 'scrollWidth', 'get').mockReturnValue(500);
  const actions = { onGoLive: vi.fn(), onEndLive: vi.fn(), onEditHandle: vi.fn() };
  const { rerender } = renderPage(<LiveCapsule model={model} actions={actions} />);
  await userEvent.click(screen.getByLabelText('Close'));
  expect(screen.queryByRole('alert')).toBeNull();
  await userEvent.click(screen.getByText('Try again'));
  expect(actions.onGoLive).toHaveBeenCalledOnce();
  rerender(<LiveCapsule model={{ ...model, kind: 'connecting', error: null }} actions={actions} />);
  rerender(<LiveCapsule model={model} actions={actions} />);
  expect(screen.queryByRole('alert')).toBeNull();
  rerender(<LiveCapsule model={{ ...model, error: 'The relay is gone' }} actions={actions} />);
  expect(screen.getByRole('alert').textContent).toContain('The relay is gone');
});

function Capsule({ first }: { first: CapsuleKind }) {
  const [kind, setKind] = useState(first);
  const actions = { onGoLive: () => setKind('live'), onEndLive: () => setKind('off'), onEditHandle: vi.fn() };
  return <LiveCapsule model={{ ...model, kind, error: null }} actions={actions} />;
}

test.each([
  ['off', 'Go LIVE', 'End LIVE'],
  ['live', 'End LIVE', 'Go LIVE'],
] as const)('while "%s", a double-click on "%s" leaves "%s"', async (first, pressed, next) => {
  renderPage(<Capsule first={first} />);
  await userEvent.dblClick(screen.getByRole('button', { name: pressed }));
  expect(screen.queryByRole('button', { name: next })).not.toBeNull();
});

function PageWithFailure() {
  useTellsLiveFailure(true);
  return null;
}

test('a failure that the page below tells opens no callout', () => {
  vi.spyOn(Element.prototype, 'scrollWidth', 'get').mockReturnValue(500);
  const actions = { onGoLive: vi.fn(), onEndLive: vi.fn(), onEditHandle: vi.fn() };
  const windowWith = (page: ReactNode) => (
    <>
      <LiveCapsule model={model} actions={actions} />
      {page}
    </>
  );
  const { rerender } = renderPage(windowWith(<PageWithFailure />));
  expect(screen.queryByRole('alert')).toBeNull();
  rerender(windowWith(null));
  expect(screen.getByRole('alert').textContent).toContain('The relay is busy');
});
