import { resolve } from 'node:path';
import { expect, test } from 'vitest';
import type { RunTool } from '#node/run.ts';
import { testEngineHost } from '../testing/engine-host.ts';
import {
  elevatedArguments,
  ensureUserWritableInstallPath,
  requestWriteAccessElevated,
} from './write-access.ts';

test.each([
  ['a folder of ours', [true], 'win32', null, undefined],
  ['a granted one', [false, true], 'win32', 'granted', undefined],
  ['one that stays locked', [false, false], 'win32', 'granted', 'INSTALL_PATH_NOT_WRITABLE'],
  ['a declined prompt', [false], 'win32', 'cancelled', 'INSTALL_PATH_WRITE_CANCELLED'],
  ['another system', [false], 'linux', null, 'INSTALL_PATH_NOT_WRITABLE'],
] as const)('%s', async (_, probes, platform, answer, code) => {
  const left = [...probes];
  const asked: string[] = [];
  const outcome = await ensureUserWritableInstallPath('/game', {
    platform,
    probeWritable: () => left.shift() ?? false,
    requestWriteAccess: async (path) => {
      asked.push(path);
      return answer ?? 'cancelled';
    },
  }).catch((error) => error.code);
  expect([outcome, left, asked]).toEqual([code, [], answer ? ['/game'] : []]);
});

const decode = (encoded = '') => Buffer.from(encoded, 'base64').toString('utf16le');

test('what runs with an administrator’s rights is on the command line, and short enough for it', async () => {
  await testEngineHost();
  const scripts: string[] = [];
  const run: RunTool = async (_, args) => {
    const script = decode(args.at(-1));
    scripts.push(script);
    if (script.includes('GetCurrent()')) return 'S-1-5-21-1\r\n';
    throw Object.assign(new Error('Command failed'), { code: 1223 });
  };
  expect(await requestWriteAccessElevated("/games/It's né’; calc ‘", { run })).toBe('cancelled');
  const elevated = /-EncodedCommand ([\w+/=]+)'/.exec(scripts[1] ?? '')?.[1];
  expect(decode(elevated)).toContain(
    `$target = '${resolve('/games', "It''s né’’; calc ‘‘")}'\n$sid = 'S-1-5-21-1'\n`,
  );

  const sid = 'S-1-5-21-1004336348-1177238915-682003330-1001';
  const path = 'C:\\Program Files (x86)\\Steam\\steamapps\\common\\Grand Theft Auto V Enhanced';
  expect(elevatedArguments(path, sid).length).toBeLessThan(2048);
});
