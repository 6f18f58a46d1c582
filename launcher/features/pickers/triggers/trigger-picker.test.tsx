// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { renderPage } from '#launcher/testing/render-page.tsx';
import { commandPace } from '#shared/games/engines.ts';
import { TriggerPicker } from './trigger-picker.tsx';
import type { TriggerPickerValue } from './trigger-value.ts';

/**
 * The starting value holds a gift and a single like although its trigger is a chat command, so the
 * tests can see the gift being cleared and the likes being raised.
 */
const value: TriggerPickerValue = {
  trigger: 'chat_command',
  giftId: 'rose',
  likesRequired: 1,
  chatCommand: '',
  subscribersOnly: false,
  cooldownMs: 0,
  userCooldownMs: 0,
};

test.each([
  ['tiktok', 'follower gift share like chat_command', 'Super fans only'],
  ['youtube', 'gift subscribe chat_command', 'Members only'],
  ['twitch', 'follower gift share subscribe chat_command', 'Subscribers only'],
] as const)('%s offers what it reports, in its own words', (platform, types, subscribers) => {
  renderPage(<TriggerPicker platform={platform} value={value} onChange={() => {}} />);
  // Joining the radio values into one string checks their order as well as which ones are there.
  expect(
    screen
      .getAllByRole<HTMLInputElement>('radio')
      .map((type) => type.value)
      .join(' '),
  ).toBe(types);
  // The wording shows up because the value's trigger is a chat command, whose fields are then
  // rendered; getByText throws if the text is missing or found twice.
  screen.getByText(subscribers);
});

test('another type forgets the gift, and likes rise to what the game can follow', async () => {
  const onChange = vi.fn();
  renderPage(
    <TriggerPicker
      platform="tiktok"
      minLikes={commandPace('roblox').minLikes}
      value={value}
      onChange={onChange}
    />,
  );
  await userEvent.click(screen.getByRole('radio', { name: 'Like' }));
  // Everything must arrive in a single call: the gift cleared, and 1 like raised to the minimum of
  // 45 for this game.
  expect(onChange).toHaveBeenCalledExactlyOnceWith({
    ...value,
    trigger: 'like',
    giftId: null,
    likesRequired: 45,
  });
});

test('a stored number of likes stays among the choices', () => {
  const likes = { ...value, trigger: 'like', likesRequired: 100 } as const;
  renderPage(
    <TriggerPicker
      platform="tiktok"
      minLikes={commandPace('roblox').minLikes}
      likeOptions={[15, 45, 300]}
      value={likes}
      onChange={() => {}}
    />,
  );
  // With a minimum of 45, the option 15 drops out, and the stored 100 takes its place in order
  // between 45 and 300.
  const options = screen.getAllByRole('button').map((option) => option.textContent.trim());
  expect(options).toEqual(['45 likes', '100 likes', '300 likes']);
  screen.getByRole('button', { name: '100 likes', pressed: true });
});
