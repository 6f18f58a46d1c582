/*
 * Checks two readers of Windows data against made-up output: the parser that lists blocked files
 * from event XML, and the cached lookup of the Smart App Control state.
 */
import { expect, test } from 'vitest';
import { testMachine } from '../testing/machine.ts';
import { parseBlockedFiles } from './blocked-files.ts';
import { createSmartAppControl } from './smart-app-control.ts';

const event = (...data: [name: string, value: string][]) =>
  `<Event><System><EventID>3077</EventID></System><EventData>${data
    .map(([name, value]) => `<Data Name='${name}'>${value}</Data>`)
    .join('')}</EventData></Event>\r\n`;

test('blocked files are found under the folder, whatever Windows calls its drive', () => {
  const volume = '\\Device\\HarddiskVolume4';
  const xml = [
    event(['FileNameLength', '61'], ['File Name', `${volume}\\Spiele\\Grün &amp; Blau\\Mod.dll`]),
    event(['FileNameBuffer', `${volume}\\spiele\\grün &#38; blau\\x64\\MOD.DLL`]),
    event(['Length', '9'], ['Path', `${volume}\\Spiele\\Grün &amp; Blau\\Other.dll`]),
    event(['File Name', `${volume}\\Spiele\\Grün &amp; Blau 2\\Else.dll`]),
  ].join('');
  expect(parseBlockedFiles(xml, 'D:\\Spiele\\Grün & Blau\\')).toEqual(['Mod.dll', 'Other.dll']);
  expect(parseBlockedFiles(xml, 'D:\\')).toEqual([]);
});

test('the state of Smart App Control is read once a minute', async () => {
  let value = '0x1';
  const { machine, clock } = await testMachine({
    run: async () => `\r\n    VerifiedAndReputablePolicyState    REG_DWORD    ${value}\r\n`,
  });
  const getState = createSmartAppControl(machine);
  expect(await getState()).toBe('on');
  // The second plain read still gives the old state; only `fresh` reaches the new value within the
  // minute.
  value = '0x2';
  expect(await getState()).toBe('on');
  expect(await getState({ fresh: true })).toBe('evaluation');
  // A value without a known state yields null, here after the cached one has expired.
  value = '0x3';
  await clock.advance(60_000);
  expect(await getState()).toBeNull();
});
