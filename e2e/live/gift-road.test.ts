/*
 * Follows a gift combo from the relay to the mod's commands and checks that each unit arrives
 * exactly once. `goLive` signs in, connects the mod and looks up the rose's id; `sendRoses` then
 * sends single frames by hand, so a test can cut the connection or restart the mod between them.
 */
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { startApp, until } from '../harness/app.ts';

const GAME = 'game-skyward-isles';
const VIEWER = { id: '7', handle: 'noorlicht', displayName: 'Noor', avatar: null };

async function goLive() {
  const app = await startApp({ signedIn: true });
  await app.screen.press('Go LIVE');
  await app.screen.modConnected();
  const mod = app.control.mod(GAME);
  const ran = (code: string) => mod.commands.filter((command) => command.code === code);
  // The test asks the service directly, outside the app, and so needs a session cookie of its own.
  const cookie = `dn_session=${app.control.token(SEEDED_LOGIN.email)}`;
  const gifts = await (await fetch(`${app.service.origin}/api/gifts`, { headers: { cookie } })).json();
  const rose = gifts.data.gifts.find(({ name }: { name: string }) => name === 'Rose').id;
  // The relay's frames carry an alias, not the catalogue's id, so the table is searched backwards
  // for a key that leads to the rose.
  const [giftId] = Object.entries(gifts.data.aliases).find(([, id]) => id === rose) ?? [];

  /** One frame of a combo of roses, with its running total. */
  const sendRoses = (repeatCount: number, more = {}) =>
    app.control.relay.send('gift', {
      giftId,
      giftName: 'Rose',
      giftType: 1,
      value: { amount: 1, unit: 'diamonds' },
      giftImageUrl: null,
      user: VIEWER,
      activityId: 'combo',
      eventId: `frame-${repeatCount}`,
      repeatCount,
      repeatEnd: false,
      ...more,
    });
  // Counts the requests for a mod token, to show whether a restart asked for another.
  const minted = () => app.control.requests.filter(({ path }) => path.endsWith('/mod-init')).length;
  return { ...app, mod, ran, minted, sendRoses };
}

test('a combo reaches the game once for each gift, and signed', async () => {
  // The mod has its token by now, and runs nothing that isn't signed with it.
  const { control, ran, screen } = await goLive();
  control.relay.gift('Rose', { count: 50, repeatFrames: true, user: VIEWER });
  // Two rules answer a rose, so both commands are awaited before the exact counts are checked.
  await until('the last gulls', () => ran('spawn_gulls').length >= 50 && ran('fair_wind').length >= 50);
  await screen.sees('noorlicht sent Rose ×50');
  expect(ran('spawn_gulls')).toHaveLength(50);
  expect(ran('fair_wind')).toHaveLength(50);
});

test('a combo survives the loss of the connection in its middle', async () => {
  const { control, ran, screen, sendRoses } = await goLive();
  sendRoses(20);
  // Some gulls have run and others are due, so the cut falls inside the combo.
  await until('the first gulls', () => ran('spawn_gulls').length > 3);
  control.relay.cut();
  // The relay keeps what happens meanwhile.
  sendRoses(35);
  sendRoses(50);
  // The total stays at 50, so this frame adds no units: 20, then 15, then 15. Its own `eventId`
  // keeps it from repeating "frame-50".
  sendRoses(50, { eventId: 'end', repeatEnd: true });
  await until('all gulls', () => ran('spawn_gulls').length >= 50);
  await screen.sees('noorlicht sent Rose ×50');
  expect(ran('spawn_gulls')).toHaveLength(50);
});

test('a restart of the mod in the middle of a combo loses nothing and mints one token', async () => {
  const { ran, mod, minted, sendRoses } = await goLive();
  // All 50 units come in one closing frame, so what remains after the restart has to come from the
  // app.
  sendRoses(50, { repeatEnd: true });
  await until('the first gulls', () => ran('spawn_gulls').length > 10);
  await mod.restart();
  await until('all gulls', () => ran('spawn_gulls').length >= 50 && ran('fair_wind').length >= 50);
  // Fewer would mean lost commands, more would mean that some ran twice.
  expect(ran('spawn_gulls')).toHaveLength(50);
  expect(ran('fair_wind')).toHaveLength(50);
  expect(minted()).toBe(1);
});
