/*
 * Drives the dispatch queue, directly or through the inbox, against a fake deliverer and a virtual
 * clock, while sequence numbers go to a real temporary folder. Each test scripts the answer to
 * every delivery attempt and then compares what was taken, when, and under which numbers. Time
 * moves when a test advances it, but disk writes finish on their own, so tests that expect a batch
 * have to wait for both.
 */
import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import { clearInstall } from '../../../mods/ledger/ledgers.ts';
import { blackOps3Host, GAME_ID } from '../testing/black-ops-3-host.ts';
import { BlackOps3DispatchQueue } from './dispatch-queue.ts';
import { createBlackOps3Inbox, watchGameLeft } from './inbox.ts';

/** A fake game that records its batches, and accepts or refuses each attempt as the test says. */
async function runningGame(answer: (attempt: number) => string | null = () => null) {
  const { data, game } = await blackOps3Host();
  const clock = virtualClock();
  // Numbering starts from the clock's second when nothing is stored, so subtracting it makes the
  // expected numbers start at 0.
  const second = Math.floor(clock.now() / 1000);
  const taken: { at: number; numbers: number[] }[] = [];
  const deliver = async (_: string, envelopes: readonly string[]) => {
    const numbers = envelopes.map((envelope) => Number(envelope.split('|')[0]) - second);
    taken.push({ at: clock.now(), numbers });
    const failure = answer(taken.length);
    if (failure) throw new Error(failure);
  };
  const open = () => {
    const inbox = createBlackOps3Inbox({ folder: data, deliver, clock });
    return { ...inbox, fire: (command = 'give_ammo') => inbox.dispatch(GAME_ID, command, {}) };
  };
  /** The sequence numbers are written to the real disk, which virtual time doesn't wait for. */
  const nextBatch = async () => {
    const before = taken.length;
    await clock.advance(50);
    // Persisting comes before delivery, so the batch may show up well after the 50 ms window. This
    // loop ends only when an attempt is recorded; don't use it where none is expected.
    while (taken.length === before) await settled();
    await settled();
  };
  const numbers = () => taken.map((batch) => batch.numbers);
  return { game, clock, taken, numbers, deliver, open, nextBatch, data, file: join(data, FILE) };
}
const AWAY = '[KVR_GAME_NOT_FOREGROUND] Black Ops III is waiting in the background.';
const FILE = 'call-of-duty-zombies-sequences.json';
const from = (first: number, count: number) => Array.from({ length: count }, (_, index) => first + index);

test('twenty events at once are delivered as 16 and 4, and a restart reuses no number', async () => {
  const { open, nextBatch, numbers, file } = await runningGame();
  const { fire } = open();
  // An unknown command is refused before a number is drawn, which is why the first batch below
  // still starts at 0.
  expect(await fire('give_amo')).toMatchObject({
    code: 'MOD_DISPATCH_FAILED',
    message: 'Unknown Black Ops III Zombies event: give_amo',
  });
  const answers = from(0, 20).map(() => fire());
  await nextBatch();
  await nextBatch();
  expect(numbers()).toEqual([from(0, 16), from(16, 4)]);
  expect((await Promise.all(answers)).every(({ ok }) => ok)).toBe(true);

  // A second inbox on the same folder stands for a restart: it has to read 20 from the file, not
  // begin again at the clock's second.
  void open().fire();
  await nextBatch();
  expect(numbers()[2]).toEqual([20]);

  // Without the file the numbers continue from the clock.
  await rm(file);
  // Three windows of 50 ms have passed by now, so a number taken from the clock lies close to 0,
  // far below the 21 that the file would have given.
  void open().fire();
  await nextBatch();
  expect(numbers()[3]?.[0]).toBeLessThan(20);
});

test('events wait for a game in the background, and go with the live session', async () => {
  const { open, nextBatch, clock, taken, numbers } = await runningGame((attempt) =>
    attempt < 11 ? AWAY : null,
  );
  const inbox = open();
  let activeGame: string | null = GAME_ID;
  const push = watchGameLeft(
    () => {},
    () => activeGame,
    inbox.drop,
  );
  // The first push just records the active game. Without it the watcher would have no previous
  // game to report as left.
  push('LIVE_STATUS', {} as never);
  const first = inbox.fire();
  await nextBatch();
  await clock.advance(30_000);
  const delays = taken.slice(1).map(({ at }, index) => at - (taken[index]?.at ?? 0));
  // The pause doubles from 250 ms, and the cap of 5000 replaces 8000. These nine pauses add up to
  // 27,750 ms, so ten attempts fit into the 30 seconds and all ten are refused.
  expect(delays).toEqual([250, 500, 1000, 2000, 4000, 5000, 5000, 5000, 5000]);

  // The two events end by different ways: the first is in a delivery that gets aborted, this one
  // still sits in the queue and is rejected there.
  const later = inbox.fire();
  activeGame = null;
  push('LIVE_STATUS', {} as never);
  for (const answer of [first, later]) expect(await answer).toMatchObject({ code: 'SESSION_OVER' });
  // A retry that survived the drop would show up as an eleventh attempt within this minute.
  await clock.advance(60_000);
  expect(taken).toHaveLength(10);

  // The next session begins with its own events.
  void inbox.fire();
  await nextBatch();
  expect(numbers()[10]).toHaveLength(1);
});

test('a game in the background counts as waiting until it has taken all', async () => {
  // Attempt 1 fails without blaming the window, attempt 2 blames it, and attempt 3 succeeds.
  const { clock, deliver, data, game, nextBatch } = await runningGame(
    (attempt) => ['did not acknowledge', AWAY][attempt - 1] ?? null,
  );
  const queue = new BlackOps3DispatchQueue({ folder: data, deliver, clock });
  const event = queue.enqueue(GAME_ID, game, 'give_ammo', {});
  await nextBatch();
  expect(queue.isWaitingForWindow(GAME_ID)).toBe(false);
  await clock.advance(250);
  expect(queue.isWaitingForWindow(GAME_ID)).toBe(true);
  await clock.advance(500);
  await event;
  // The event resolves before its queue is removed, so the drain needs a moment more before the
  // flag is gone.
  await settled();
  expect(queue.isWaitingForWindow(GAME_ID)).toBe(false);
});

test('a number reaches the game only once the disk knows it', async () => {
  const { open, nextBatch, clock, taken, file } = await runningGame((attempt) =>
    attempt === 1 ? 'Broken.' : null,
  );
  const { fire } = open();
  // A folder with content now occupies the path of the sequence file, so persisting fails and the
  // batch must be rejected undelivered.
  await mkdir(join(file, 'in the way'), { recursive: true });
  const refused = fire();
  await clock.advance(50);
  expect(await refused).toMatchObject({ ok: false });
  expect(taken).toEqual([]);

  await rm(file, { recursive: true });
  // This is the first attempt that the fake game sees, hence "Broken.". That text is not on the
  // retry list, so the event fails at once.
  const broken = fire();
  await nextBatch();
  expect(await broken).toMatchObject({ message: 'Broken.' });
  const { byGame } = JSON.parse(await readFile(file, 'utf8'));
  void fire();
  await nextBatch();
  // The failed event has used up its number: the game may have seen it, so the next event takes
  // the following one.
  expect(JSON.parse(await readFile(file, 'utf8')).byGame[GAME_ID]).toBe(byGame[GAME_ID] + 1);
});

test('a full queue refuses what comes, and no other queue', async () => {
  const { clock, deliver, data, game } = await runningGame(() => 'did not acknowledge');
  const queue = new BlackOps3DispatchQueue({ folder: data, deliver, clock, maxPending: 2 });
  const fire = (folder: string) => queue.enqueue(GAME_ID, folder, 'give_ammo', {});
  // The second path resolves to the same folder as the first, so both fill one queue to its limit
  // of 2. The third has a queue of its own and is still accepted.
  const waiting = [fire(game), fire(`${game}/../game`), fire('/elsewhere')];
  await expect(fire(game)).rejects.toThrow('The Black Ops III event queue is full (2 pending events).');
  queue.drop();
  for (const event of waiting) await expect(event).rejects.toThrow('has ended');
});

test('numbers that outgrow the game are refused, and a game that was never installed is told', async () => {
  const { open, file } = await runningGame();
  // The stored number is already the highest that an envelope may carry, so no next one exists.
  await writeFile(file, JSON.stringify({ version: 1, byGame: { [GAME_ID]: 2_147_483_647 } }));
  const { fire } = open();
  expect(await fire()).toMatchObject({ message: 'Black Ops III event sequence space has been exhausted.' });
  clearInstall(GAME_ID);
  // The missing install is noticed before the queue is asked for a number; otherwise the exhausted
  // sequence would be reported again.
  expect(await fire()).toMatchObject({
    message: 'Install Call of Duty: Black Ops III Zombies through Kelvori first.',
  });
});
