/*
 * Pins down how describeAddress reads what was typed, from complete URLs to an empty field. The
 * table covers validity, label, place and tool, and the second test covers the part after the
 * host.
 */
import { expect, test } from 'vitest';
import { describeAddress, hostLabel } from './address.ts';

test.each([
  ['http://localhost:7474/DoAction', true, 'localhost:7474', 'pc', 'Streamer.bot'],
  [' HTTP://127.0.0.1:9450', true, '127.0.0.1:9450', 'pc', 'SAMMI'],
  ['http://[::1]:8911/', true, '[::1]:8911', 'pc', 'Mix It Up'],
  ['http://localhost:80/x', true, 'localhost', 'pc', null],
  ['http://192.168.1.20:7474/', true, '192.168.1.20:7474', 'network', null],
  ['http://home-assistant.local/api', true, 'home-assistant.local', 'network', 'Home Assistant'],
  ['http://172.31.255.1/x', true, '172.31.255.1', 'network', null],
  ['http://172.32.0.1/x', true, '172.32.0.1', 'online', null],
  ['http://raspberrypi:5678/x', true, 'raspberrypi:5678', 'network', null],
  ['http://[fd12::1]/', true, '[fd12::1]', 'network', null],
  ['http://[fe80::1]/', true, '[fe80::1]', 'network', null],
  ['http://[fd::1]/', true, '[fd::1]', 'online', null],
  ['http://[2001:db8::1]/', true, '[2001:db8::1]', 'online', null],
  ['https://ptb.discord.com/API/webhooks/1', true, 'ptb.discord.com', 'online', 'Discord'],
  ['https://discord.com/channels/1', true, 'discord.com', 'online', null],
  ['https://hook.eu1.make.com/a', true, 'hook.eu1.make.com', 'online', 'Make'],
  ['https://remake.com/a', true, 'remake.com', 'online', null],
  ['https://localhost:pw@example.com/', true, 'example.com', 'online', null],
  ['localhost:7474', false, 'localhost:7474', 'network', null],
  ['192.168.1.5:8123/api', false, '192.168.1.5:8123', 'network', 'Home Assistant'],
  ['', false, '', 'network', null],
])('%j', (typed, valid, label, where, tool) => {
  const address = describeAddress(typed);
  // The label is merged in so that one comparison covers it. Members that the table doesn't list,
  // such as helper, are ignored by toMatchObject.
  expect({ ...address, label: hostLabel(address) }).toMatchObject({ valid, label, where, tool });
});

test('the rest of an address stays as typed', () => {
  expect(describeAddress('http://a.lan?who={Nickname}#top').rest).toBe('?who={Nickname}#top');
  expect(describeAddress('http://a.lan').rest).toBe('/');
});
