import { expect, test } from 'vitest';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { rconPacket, rconServer } from '../testing/rcon-server.ts';
import { RconClient } from './rcon-client.ts';
import { decodePackets, encodePacket } from './rcon-packet.ts';

async function connecting(password = 'secret') {
  const emoji = Buffer.from('a😀b');
  const server = await rconServer((command, id) => {
    if (command === 'silence') return null;
    if (command === 'garbage') return Buffer.from([9, 0, 0, 0]);
    const parts = command === 'long' ? [emoji.subarray(0, 3), emoji.subarray(3), 'c'] : [command];
    return Buffer.concat(parts.map((part) => rconPacket(id, 0, part)));
  });
  const clock = virtualClock();
  const client = new RconClient(clock);
  return { server, clock, client, connected: client.connect('127.0.0.1', server.port, password) };
}

test('writes the same bytes as another client, and waits for the rest of a packet', () => {
  const bytes = encodePacket(7, 2, 'say grüß 😀');
  expect(bytes).toEqual(rconPacket(7, 2, 'say grüß 😀'));
  const { packets, rest } = decodePackets(Buffer.concat([bytes, bytes.subarray(0, 9)]));
  expect([packets.map(({ id }) => id), rest.length]).toEqual([[7], 9]);
});

test('sends commands in order once it is logged in, and joins a reply that is split inside a character', async () => {
  const { client } = await connecting();
  expect(await Promise.all(['one', 'long', ''].map((command) => client.send(command)))).toEqual([
    'one',
    'a😀bc',
    '',
  ]);
  client.close();
  await expect(client.send('late')).rejects.toThrow('RCON client is not connected');
});

test('a command is left out if its session has ended by its turn', async () => {
  const { client, server } = await connecting();
  let isOver = false;
  const first = client
    .send('first', () => isOver)
    .finally(() => {
      isOver = true;
    });
  const second = client.send('second', () => isOver);
  await expect(second).rejects.toMatchObject({ code: 'SESSION_OVER' });
  expect([await first, await client.send('stop'), server.commands]).toEqual([
    'first',
    'stop',
    ['first', 'stop'],
  ]);
});

test('a wrong password is refused', async () => {
  await expect((await connecting('wrong')).connected).rejects.toMatchObject({ code: 'RCON_AUTH_FAILED' });
});

test.each([
  ['silence', 'RCON_TIMEOUT', 10_000],
  ['garbage', 'RCON_PROTOCOL', 0],
])('%s fails one command, and the next one reconnects', async (command, code, waitMs) => {
  const { client, server, clock } = await connecting();
  const failed = expect(client.send(command)).rejects.toMatchObject({ code });
  const next = client.send('next');
  await server.got(command);
  await clock.advance(waitMs);
  await failed;
  expect(await next).toBe('next');
  expect(server.sockets).toHaveLength(2);
});
