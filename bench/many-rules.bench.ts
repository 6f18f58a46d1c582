import { beforeAll, test } from 'vitest';
import { parseRelayEvent } from '#main/live/connectors/relay-frames.ts';
import { command, gift, liveSession, rule } from '#main/live/testing/live-session.ts';
import { ok } from '#shared/result.ts';
import { settled } from '#shared/testing/virtual-clock.ts';
import { giftFrame, viewer } from './audience.ts';
import { median, report } from './figure.ts';

const CATALOGUE = Array.from({ length: 2000 }, (_, n) => gift(`${n}`));
const VIEWERS = 5000;
const FRAMES = 10_000;
const ROUNDS = 5;

async function framesInSecond(texts: readonly string[], take: (text: string) => void): Promise<number> {
  const startedAt = performance.now();
  for (const [n, text] of texts.entries()) {
    take(text);
    // A socket lets other work in between, too.
    if (n % 20 === 19) await settled();
  }
  return (texts.length / (performance.now() - startedAt)) * 1000;
}

/** Every gift has one rule, whatever the number of rules. */
async function measure(rules: number) {
  const wanted = Array.from({ length: rules }, (_, n) => `${(n * CATALOGUE.length) / rules}`);
  const session = liveSession({
    config: {
      gifts: CATALOGUE,
      commands: [command('a')],
      mappings: wanted.map((giftId) => rule({ id: giftId, giftId, commandId: 'a' })),
    },
    push: () => {},
    sendModCommand: async () => ok({ success: true }),
  });
  await session.connect();

  const floors: number[] = [];
  const figures: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const texts = Array.from({ length: FRAMES }, (_, n) =>
      giftFrame(round * FRAMES + n, wanted[n % rules] ?? '', viewer(n % VIEWERS)),
    );
    floors.push(await framesInSecond(texts, parseRelayEvent));
    figures.push(
      await framesInSecond(texts, (text) => {
        const frame = parseRelayEvent(text);
        if (frame?.type === 'event') session.connectors[0]?.emit('gift', frame.payload as never);
      }),
    );
  }
  return { value: median(figures), floor: median(floors) };
}

// Or the first case would pay for compiling the code of all.
beforeAll(async () => void (await measure(20)), 600_000);

for (const rules of [20, 200, 2000]) {
  test(`${rules} rules`, async (context) => {
    const { value, floor } = await measure(rules);
    await report(context, {
      what: `Gifts with ${rules} rules`,
      value,
      unit: 'a second',
      floor: { what: 'parsing their frames', value: floor },
    });
  });
}
