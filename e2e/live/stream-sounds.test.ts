import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { SoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import { startApp, until } from '../harness/app.ts';
import { heardSounds } from '../harness/heard-sounds.ts';

const GAME = 'game-skyward-isles';
const FOLLOWER = {
  atUser: false,
  isFollower: true,
  isSubscriber: false,
  isModerator: false,
  user: { id: '7', handle: 'noorlicht', displayName: 'Noor', avatar: null },
};

async function goLive(overlap: Partial<Record<keyof SoundOverlapSettings, string>> = {}) {
  const app = await startApp({
    signedIn: true,
    prepare: ({ control }) =>
      control.edit(SEEDED_LOGIN.email, ({ settings }) => {
        settings['sound-overlap-settings'] = overlap;
      }),
  });
  const { screen } = app;
  const heard = await heardSounds(screen.page);
  await screen.press('Go LIVE');
  await screen.modConnected();
  /** How often it was heard, with its volume: a gift sets off a sound of the game's rules and one of the soundboard. */
  const times = async (name: string, volume: number) =>
    (await heard()).filter((sound) => sound.name === name && sound.volume === volume).length;
  return { ...app, times };
}

test('from the first gift on, sounds overlap as the streamer chose', async () => {
  const { control, times } = await goLive({ mode: 'cooldown', cooldown_ms: '5000' });
  control.relay.gift('Rose');
  control.relay.gift('Rose');
  await until('the sounds of the soundboard', async () => (await times('Pop.wav', 0.5)) === 2);
  expect(await times('Pop.wav', 0.6)).toBe(1);
});

test('after a crash of the window, gifts reach the game and are heard, and so is the chat', async () => {
  const { control, screen, times } = await goLive();
  const session = await screen.page.createCDPSession();
  session.send('Page.crash').catch(() => {});
  await screen.sees('The window stopped working');
  await screen.sees('Your stream is untouched');
  control.relay.gift('Rose');
  control.relay.send('chat', { comment: 'Is anybody there?', ...FOLLOWER });
  await until('the gift in the game', () =>
    control.mod(GAME).commands.some(({ code }) => code === 'spawn_gulls'),
  );
  await until('its sound', async () => (await times('Pop.wav', 0.6)) === 1);
  await until('the speech', async () => (await times('speech', 0.8)) === 1);
  await screen.press('Reload app');
  await screen.modConnected();
});
