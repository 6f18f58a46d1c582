/*
 * Checks how a command becomes a console line that fits one packet, and how the first line of a
 * reply becomes a result.
 */
import { expect, test } from 'vitest';
import { formatKvrCommand, parseKvrReply } from './delivery.ts';

test('shortens the longest values of a command until it fits one packet', () => {
  expect(formatKvrCommand('rain', {})).toBe('kvr rain');
  // An emoji takes four bytes in UTF-8, so 900 of them make 3600, far above the limit of 1446.
  const line = formatKvrCommand('sign', { count: '3', text: '😀'.repeat(900), name: 'Noor "N"' });
  expect(Buffer.byteLength(line)).toBeLessThanOrEqual(1446);
  expect(JSON.parse(line.slice('kvr sign '.length))).toEqual({
    count: '3',
    text: expect.stringMatching(/^😀{300,}$/u),
    name: 'Noor "N"',
  });
});

test.each([
  ['ok', { data: { message: 'ok' } }],
  [' ok spawned\r\nerror: later', { data: { message: 'spawned' } }],
  ['okay', { code: 'MOD_COMMAND_FAILED', message: 'Unexpected reply from the server: okay' }],
  ['error: no player ', { message: 'no player' }],
  ['error:', { message: 'Command failed' }],
  [' \n', { message: 'The server sent no reply to the command' }],
])('reads the reply %j', (reply, result) => {
  // Fields that a row leaves out, such as the code, aren't compared.
  expect(parseKvrReply(reply)).toMatchObject(result);
});
