/*
 * Listens to what the application plays while a stream runs: sounds of gifts, speech for chat
 * messages, and both again after the window has crashed. goLive prepares the account, begins to
 * listen and then goes live, and the tests compare the names and ends of what was heard.
 */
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

/**
 * The account is edited before the stream begins. The soundboard's Pop becomes a Bell, because the
 * game's rule plays Pop too and the two could not be told apart by name.
 */
async function goLive(overlap: Partial<Record<keyof SoundOverlapSettings, string>> = {}) {
  const app = await startApp({
    signedIn: true,
    prepare: ({ control }) =>
      control.edit(SEEDED_LOGIN.email, ({ settings, sounds }) => {
        settings['sound-overlap-settings'] = overlap;
        for (const sound of sounds)
          if (sound.audioUploadId === 'sound-pop') sound.audioUploadId = 'sound-bell';
      }),
  });
  const { screen } = app;
  const heard = await heardSounds(screen.page);
  await screen.press('Go LIVE');
  await screen.modConnected();
  const times = async (name: string) => (await heard()).filter((sound) => sound.name === name).length;
  return { ...app, heard, times };
}

test('from the first gift on, sounds overlap as the streamer chose', async () => {
  const { control, heard, times } = await goLive({ mode: 'cooldown', cooldown_ms: '5000' });
  // The game's rule plays "Pop", the soundboard's "Bell".
  const bells = async () => (await heard()).filter(({ name, end }) => name === 'Bell.wav' && end === 'ended');
  for (const gifts of [1, 2]) {
    control.relay.gift('Rose');
    await until('the sound of the soundboard', async () => (await bells()).length === gifts);
  }
  // Both Roses rang the bell to its end, but the second Pop fell into the 5000 ms cooldown, so the
  // two gifts have to come within that time.
  expect(await times('Pop.wav')).toBe(1);
});

test('a message that is being read ends when speech is switched off', async () => {
  const { control, screen, heard } = await goLive();
  // Twelve repeats make the speech long enough to be still running when it is switched off.
  control.relay.send('chat', { comment: 'On and on it goes. '.repeat(12), ...FOLLOWER });
  const ends = async () => (await heard()).filter(({ name }) => name === 'speech').map(({ end }) => end);
  await until('the speech', async () => (await ends())[0] === 'playing');
  await screen.page.evaluate(() => window.api.setTtsEnabled(false));
  await until('silence', async () => (await ends())[0] === 'paused');
});

test('after a crash of the window, gifts reach the game and are heard, and so is the chat', async () => {
  const { control, screen, times } = await goLive();
  const session = await screen.page.createCDPSession();
  // Not awaited, for the page that would answer is the one that crashes.
  session.send('Page.crash').catch(() => {});
  await screen.sees('The window stopped working');
  await screen.sees('Your stream is untouched');
  control.relay.gift('Rose');
  control.relay.send('chat', { comment: 'Is anybody there?', ...FOLLOWER });
  await until('the gift in the game', () =>
    control.mod(GAME).commands.some(({ code }) => code === 'spawn_gulls'),
  );
  // Exactly one: the sound must be neither lost nor played twice.
  await until('its sound', async () => (await times('Pop.wav')) === 1);
  await until('the speech', async () => (await times('speech')) === 1);
  await screen.press('Reload app');
  await screen.modConnected();
});
