/*
 * Sends live events through the relay into a running app and checks what comes out: commands to
 * the mod, lines in the feed, speech, sounds, web requests and posts to the service. `goLive`
 * starts a session and hangs listeners on the page; the helpers it returns read their counts, the
 * mod's commands and the service's requests. Since events travel on their own time, a test waits
 * with `until` for a visible effect before it checks exact numbers.
 */
import { expect, test } from 'vitest';
import type { StoredAccount } from '#local-service/accounts.ts';
import { buildGifts } from '#local-service/gift-catalogue.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { startAudience } from '#local-service/relay/audience.ts';
import { seededRules } from '#local-service/seed/rules.ts';
import { realClock } from '#shared/clock.ts';
import type {
  LiveChatPayload,
  LiveGiftPayload,
  LiveLikePayload,
  LiveSocialPayload,
} from '#shared/live/events.ts';
import { startApp, until } from '../harness/app.ts';
import { tool } from '../harness/tool.ts';

const GAME = 'game-skyward-isles';
const VIEWER = { id: '7', handle: 'noorlicht', displayName: 'Noor', avatar: null };

/** What reached the interface. */
interface Told {
  lines: string[];
  spoken: number;
  sounds: number;
}

async function goLive(prepare: (account: StoredAccount) => void = () => {}) {
  const app = await startApp({
    signedIn: true,
    prepare: ({ control }) => control.edit(SEEDED_LOGIN.email, prepare),
  });
  const { control, screen } = app;
  await screen.press('Go LIVE');
  await screen.modConnected();
  const { page } = screen;
  // The interface keeps only what it shows.
  await page.evaluate(() => {
    // The record lives on the page's `window`, because the listeners run there and can't reach the
    // test's variables. They are added after the mod has connected, so what was told earlier isn't
    // in it.
    const told: Told = { lines: [], spoken: 0, sounds: 0 };
    Object.assign(window, { told });
    window.api.onLiveEventLog(({ label }) => void told.lines.push(label));
    window.api.onLivePlayAudio(() => {
      told.sounds += 1;
    });
    window.api.onTtsPlay(() => {
      told.spoken += 1;
    });
  });
  const told = (): Promise<Told> => page.evaluate(() => Reflect.get(window, 'told'));
  const stats = async () => {
    const answer = await page.evaluate(() => window.api.getLiveStats());
    if (!answer.ok) throw new Error(answer.message);
    return answer.data;
  };
  const { commands } = control.mod(GAME);
  // Counts a command when the given parameters match; others that it carries are ignored.
  const ran = (code: string, params: Record<string, string> = {}) =>
    commands.filter(
      (command) =>
        command.code === code &&
        Object.entries(params).every(([name, value]) => command.params[name] === value),
    );
  const requestsTo = (path: RegExp) => control.requests.filter((request) => path.test(request.path));
  const endLive = async () => {
    await page.evaluate(() => window.api.disconnectFromLive());
    // Waits for the service's side as well, so that a following `connectTo` doesn't overlap with
    // the old session.
    await until('the end of the session', () => control.openSessions.length === 0);
  };
  const connectTo = (gameId: string | null) =>
    page.evaluate((request) => window.api.connectToLive(request), {
      handle: 'mira',
      platform: 'tiktok',
      gameId,
    } as const);
  return { ...app, commands, ran, told, stats, requestsTo, endLive, connectTo };
}

const chat = (comment: string, more: Partial<LiveChatPayload> = {}) => ({
  comment,
  atUser: false,
  isFollower: true,
  isSubscriber: false,
  user: VIEWER,
  ...more,
});

test('what the practice audience does reaches the game, the feed and the numbers', async () => {
  const { control, ran, told, stats } = await goLive();
  const sent: { event: string; payload: unknown }[] = [];
  const hurry = 25;
  // The same audience every time.
  let seed = 7;
  // A multiplicative generator: from 7 the next seed is 117649, which gives about 0.00005. The
  // seed never becomes 0, the result stays below 1, and the product is small enough to be exact in
  // a double.
  const random = () => {
    seed = (seed * 16_807) % 2_147_483_647;
    return seed / 2_147_483_647;
  };
  const stop = startAudience({
    clock: {
      now: Date.now,
      // Waits are divided by `hurry`, so a pause of 1000 ms takes 40 ms.
      after: (ms, run) => realClock.after(ms / hurry, run),
      every: (ms, run) => realClock.every(ms / hurry, run),
    },
    random,
    // Confetti draws from the events that other rules fire, too.
    gifts: buildGifts((path) => path).all.filter(
      ({ platform, availability, name }) =>
        platform === 'tiktok' && availability === 'available' && name !== 'Confetti',
    ),
    rules: () =>
      seededRules('skyward-isles', 'any').filter(({ platform, enabled }) => platform === 'tiktok' && enabled),
    send(event, payload) {
      sent.push({ event, payload });
      control.relay.send(event, payload);
    },
  });
  const of = <T>(event: string) =>
    sent.filter((one) => one.event === event).map(({ payload }) => payload as T);
  // Enough events are needed for some viewers to follow or share more than once, as the checks
  // below treat repeats apart from first times.
  await until(
    'follows and shares',
    () => of('follow').length > 5 && of('share').length > 5 && sent.length > 150,
    60_000,
  );
  // Stopped before the counting, since `sent` must not grow while the expected numbers are drawn
  // from it.
  stop();

  // Counts viewers, not events: three follows from two viewers give 2.
  const different = (payloads: LiveSocialPayload[]) => new Set(payloads.map(({ user }) => user?.id)).size;
  const follows = different(of('follow'));
  const shares = different(of('share'));
  const totals = new Map<string, number>();
  for (const { activityId, user, giftId, repeatCount } of of<LiveGiftPayload>('gift')) {
    // Frames of a combo share an `activityId` and carry a running total, so the last one wins: 1,
    // 5, 12 counts as 12. A gift without the id gets a key with the map's size, which differs each
    // time because such a gift makes the map grow.
    totals.set(activityId ?? `${totals.size} ${giftId} ${user?.id}`, repeatCount);
  }
  const gifts = [...totals.values()].reduce((sum, units) => sum + units, 0);
  const likes = new Map<string, number>();
  for (const { user, likeCount = 0 } of of<LiveLikePayload>('like')) {
    // Likes are added up per viewer, as the pushes are counted per viewer below.
    likes.set(user?.id ?? '', (likes.get(user?.id ?? '') ?? 0) + likeCount);
  }
  // A push is due for each full 50 likes of one viewer. 120 likes give 2, and the 20 left over
  // aren't joined with those of another viewer.
  const pushes = [...likes.values()].reduce((sum, count) => sum + Math.floor(count / 50), 0);

  // However often the command was written, one storm is expected.
  const storms = of<LiveChatPayload>('chat').some(({ comment }) => comment === '!storm') ? 1 : 0;
  // Follows and shares are expected once per viewer, gifts once per unit.
  const expected: [code: string, count: number, params?: Record<string, string>][] = [
    ['fair_wind', gifts, { duration: '5' }],
    ['give_glider', follows],
    ['drop_crate', shares, { contents: 'tools' }],
    ['push_off', pushes, { strength: 'light' }],
    ['storm', storms],
  ];
  // In the order of `expected`, so the two lists can be compared by index.
  const arrived = () => expected.map(([code, , params]) => ran(code, params).length);
  // The mod gets hundreds of commands, one after another.
  await until(
    'everything in the game',
    () => arrived().every((count, n) => count >= (expected[n]?.[1] ?? 0)),
    120_000,
  );
  // The wait above ends as soon as there are enough commands; this equality also catches too many.
  expect(arrived()).toEqual(expected.map(([, count]) => count));
  // Followers are counted by viewer, but shares by event, so a second share from the same viewer
  // adds to this number and not to the crates. The likes are the room's total from the last like
  // event, not a sum.
  expect(await stats()).toMatchObject({
    gifts,
    followers: follows,
    shares: of('share').length,
    likes: of<LiveLikePayload>('like').at(-1)?.roomTotal,
  });
  const { lines } = await told();
  // A line that ends in " followed again" doesn't match here, so first follows and repeats are
  // counted apart.
  const followed = lines.filter((line) => line.endsWith(' followed'));
  expect(followed).toHaveLength(follows);
  expect(lines.filter((line) => line.includes(' followed again'))).toHaveLength(
    of('follow').length - follows,
  );
});

// Combos are sent while the service refuses the posts, then one more just before the app quits.
// The ledger is judged by the posts after the refused ones.
test('through an outage the ledger gets every combo once, with all its units', async () => {
  const { control, requestsTo, told, quit } = await goLive();
  const lift = control.fault('POST /api/sessions/*/gift-events', {
    status: 503,
    code: 'SERVICE_UNAVAILABLE',
  });
  const counts = [3, 1, 12, 5];
  // Each count gets a viewer of its own, so the four gifts can't be taken for one combo.
  for (const count of counts) control.relay.gift('Rose', { count, user: { ...VIEWER, id: `${count}` } });
  const posts = () => requestsTo(/gift-events$/);
  // A second refused post shows that the app tries again by itself.
  await until('two refused posts', () => posts().length >= 2, 40_000);
  const refused = posts().length;
  lift();
  await until('the next post', () => posts().length > refused, 40_000);
  // A combo that is still open when the application ends counts as well.
  control.relay.gift('Rose', { count: 20, user: VIEWER });
  // The feed line proves that the app has the combo; quitting sooner could end it before the gift
  // arrives.
  await until('the last combo', async () => (await told()).lines.includes('noorlicht sent Rose x20'));
  await quit();
  // Leaves out the refused posts, whose events were sent again and would be counted double.
  const taken = posts().slice(refused);
  const events = taken.flatMap(
    ({ body }) => (body as { events: { units: number; clientEventId: string }[] }).events,
  );
  expect(events.map(({ units }) => units).sort((a, b) => a - b)).toEqual([1, 3, 5, 12, 20]);
  // Five combos, five ids: the same event in two accepted posts would show as a repeated id.
  expect(new Set(events.map(({ clientEventId }) => clientEventId)).size).toBe(5);
  expect(requestsTo(/\/gift$/)).toEqual([]);
});

/**
 * Builds a full mapping, with `more` laid over the defaults. The id comes from the trigger, so two
 * hooks with the same trigger need an `id` in `more` to differ.
 */
const webhook = (url: string, trigger: 'gift' | 'chat_command', more = {}) =>
  ({
    id: `hook-${trigger}`,
    platform: 'tiktok',
    enabled: true,
    trigger,
    giftId: null,
    chatCommand: null,
    volume: 1,
    cooldownMs: 0,
    audioUploadId: null,
    name: null,
    url,
    method: 'POST',
    repeatSoundOnCombo: false,
    profileId: null,
    ...more,
  }) as const;

test('a tool that is busy gets the same delivery again, until it takes it', async () => {
  const { seen, url } = await tool([503, 503, 200]);
  const { control } = await goLive((account) => {
    account.webhooks = [webhook(url, 'chat_command', { chatCommand: '!disco' })];
  });
  // Capitals and a space at the end: it must still match "!disco".
  control.relay.send('chat', chat('!Disco '));
  await until('three attempts', () => seen.length >= 3);
  // The command is sent again at each check until a fourth request is seen. More may follow, so
  // the checks below look at the first four.
  await until('the next one', () => {
    control.relay.send('chat', chat('!disco'));
    return seen.length >= 4;
  });
  const ids = seen.map(({ headers }) => headers['x-kelvori-delivery-id']);
  // The three attempts carry one delivery id, by which a tool can tell a repeat from a new
  // delivery; the fourth has another.
  expect(new Set(ids.slice(0, 3)).size).toBe(1);
  expect(ids[3]).not.toBe(ids[0]);
  expect(seen[0]?.body).toMatchObject({ trigger: 'chat_command', sender: 'noorlicht', giftId: null });
});

test('chat is spoken by the streamer’s rules', async () => {
  const { control, told, requestsTo } = await goLive((account) => {
    // Both messages come from the same viewer, one right after the other, so a cooldown could
    // silence the second for the wrong reason.
    account.settings['tts-settings'] = { ...account.settings['tts-settings'], user_cooldown_ms: '0' };
  });
  control.relay.send('chat', chat('This holds a SPOILER, sorry'));
  control.relay.send('chat', chat('Hello from the harbour'));
  await until('the speech', async () => (await told()).spoken > 0);
  const texts = requestsTo(/tts\/generation/).map(({ body }) => (body as { text: string }).text);
  // The whole list is compared, so a request for the first message would fail the test even though
  // the wait was for any speech.
  expect(texts).toEqual(['Hello from the harbour']);
  expect((await told()).lines).toContain('TTS: Hello from the harbour');
});

// Three names that can break text handling: one looks like a placeholder, "$&" stands for the
// match in a `String.replace` replacement, and half a surrogate pair makes `encodeURIComponent`
// throw.
test.each(['{userPicture}', '$&', 'half \ud83d'])(
  'a viewer called %j arrives as text',
  async (displayName) => {
    const { seen, url } = await tool();
    const { control, ran } = await goLive((account) => {
      account.webhooks = [webhook(`${url}/?who={nickname}`, 'gift')];
    });
    control.relay.gift('Hand Hearts', { user: { ...VIEWER, displayName, avatar: 'https://pics.example/a' } });
    const tamed = await until('the tamed friend', () => ran('tame_friend')[0]);
    const request = await until('the web request', () => seen[0]);
    // The avatar's address would appear if the name were itself filled in as a template.
    expect(String(tamed.params.name)).not.toContain('pics.example');
    // Compares the start alone: "{use", "$&" or "half". The lone surrogate lies beyond it.
    expect(String(tamed.params.name).slice(0, 4)).toBe(displayName.slice(0, 4));
    const who = new URL(request.path, url).searchParams.get('who');
    // In the address the lone surrogate is dropped, so "half " is expected, with its space.
    expect(who).toBe(displayName.replace('\ud83d', ''));
  },
);

test('without a game sounds, speech and web requests work, and no mod is called', async () => {
  const { seen, url } = await tool();
  const { control, commands, told, endLive, connectTo } = await goLive((account) => {
    account.webhooks = [webhook(url, 'gift')];
  });
  await endLive();
  // Taken after the first session has ended, so its commands don't disturb the comparison.
  const before = commands.length;
  await connectTo(null);
  control.relay.gift('Rose', { user: VIEWER });
  control.relay.send('chat', chat('Nice evening'));
  await until('the sound and the speech', async () => {
    const { sounds, spoken } = await told();
    return sounds > 0 && spoken > 0;
  });
  await until('the web request', () => seen.length > 0);
  expect(commands).toHaveLength(before);
});

test('after the end nothing follows, and the next stream starts from zero', async () => {
  const { seen, url } = await tool();
  const { control, ran, stats, endLive, connectTo } = await goLive((account) => {
    // Bound to the rose, so the other gift in the second session can't add a request.
    account.webhooks = [webhook(url, 'gift', { giftId: 'tiktok-rose' })];
  });
  control.relay.gift('Rose', { count: 200, user: VIEWER });
  // A few of 200 units have run, so the session ends with many still to come.
  await until('the first gulls', () => ran('spawn_gulls').length > 5);
  await endLive();
  const before = [ran('spawn_gulls').length, seen.length];

  await connectTo(GAME);
  control.relay.gift('TikTok', { user: VIEWER });
  await until('the lightning', () => ran('lightning').length > 0);
  // The lightning shows that the new session's commands arrive; leftover gulls or web requests
  // would have raised these numbers.
  expect([ran('spawn_gulls').length, seen.length]).toEqual(before);
  // Polled, since the numbers may lag behind the command. The 200 roses must not be in them.
  await expect.poll(stats).toMatchObject({ gifts: 1, eventsFired: 2 });
});
