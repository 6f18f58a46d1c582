import { readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import { ledgersIn, runtimeFootprintOwner } from './ledgers.ts';
import { reconcileOnStartup } from './reconcile.ts';

const quiet = () => {
  const spy = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => spy.mockRestore());
};
const file = { rel: 'mods/a.dll', sha256: 'a1', preexisted: false };
const owner = { managedByUs: true, fingerprint: '' };

async function open() {
  const folder = await temporaryFolder();
  return { folder, ledgers: ledgersIn(() => folder) };
}

test('a folder knows who lives in it, and who has left', async () => {
  const { folder, ledgers } = await open();
  const scripts = runtimeFootprintOwner('scripthookv');
  ledgers.completeInstall('C:\\Games\\X', 'one', [file]);
  ledgers.completeInstall('C:\\Games\\X', scripts, []);
  ledgers.completeInstall('C:\\Games\\X2', 'two', []);
  expect(ledgers.gameIdsOnPath('C:\\Games\\X')).toEqual(['one', scripts]);
  ledgers.clearFootprint('C:\\Games\\X', 'one');
  ledgers.clearFootprint('C:\\Games\\X2', 'two');
  const stored = await readFile(join(folder, 'footprints.json'), 'utf8');
  expect(stored).toBe(
    JSON.stringify({ [`C:\\Games\\X::${scripts}`]: { status: 'installed', files: [] } }, null, 2),
  );

  ledgers.setRuntimeOwner('/x', 'ue4ss', owner);
  ledgers.setRuntimeOwner('/x', 'constructor', owner);
  ledgers.clearRuntimeOwner('/x', 'ue4ss');
  expect(ledgers.getRuntimeOwner('/x', 'constructor')).toEqual(owner);
  expect(ledgers.getRuntimeOwner('/x', 'toString')).toBeNull();
  ledgers.clearRuntimeOwner('/x', 'constructor');
  expect(await readFile(join(folder, 'runtimes.json'), 'utf8')).toBe('{}');
});

test.each(['[]', 'null', '{"a":', '3'])(
  'a ledger with %s is reported once and put aside',
  async (damaged) => {
    quiet();
    const { folder, ledgers } = await open();
    await writeFile(join(folder, 'installs.json'), damaged);
    expect(() => ledgers.getInstall('a')).toThrow(
      /installs\.json was damaged\. It was saved as installs\.json\.corrupt-\d+ /,
    );
    expect(ledgers.getInstall('a')).toBeNull();
    ledgers.setInstall('a', { path: '/x', sourceHash: '' });
    const [kept] = (await readdir(folder)).filter((name) => name.includes('.corrupt-'));
    expect(await readFile(join(folder, kept ?? ''), 'utf8')).toBe(damaged);
  },
);

test('a write that fails leaves the ledger as it was', async () => {
  const { folder, ledgers } = await open();
  ledgers.setInstall('a', { path: '/x', sourceHash: 's' });
  const circle: Record<string, unknown> = {};
  circle.path = circle;
  expect(() => ledgers.setInstall('a', circle as never)).toThrow();
  expect(ledgers.getInstallPath('a')).toBe('/x');
  expect(await readdir(folder)).toEqual(['installs.json']);
});

const record = (path: string, sourceHash = 's') => ({ path, sourceHash });
test.each([
  ['the last install holds again', [file], record('/x'), 'installed', record('/x')],
  ['a first install is forgotten', [], record('/x'), null, null],
  ['a folder that was only chosen stays', [], record('/x', ''), null, record('/x', '')],
  ['the record of another folder stays', [file], record('/y'), null, record('/y')],
])('after a killed install: %s', async (_, files, install, status, recordAfterwards) => {
  const { folder, ledgers } = await open();
  ledgers.setInstall('a', install);
  ledgers.beginInstall('/x', 'a', 'ue4ss', files);
  expect(reconcileOnStartup(folder)).toEqual(['a']);
  expect(ledgers.getFootprint('/x', 'a')?.status ?? null).toBe(status);
  expect(ledgers.getInstall('a')).toEqual(recordAfterwards);
});

test('a ledger that is damaged at the start is reported by who needs it first', async () => {
  quiet();
  const { folder, ledgers } = await open();
  await writeFile(join(folder, 'footprints.json'), 'x');
  expect(reconcileOnStartup(folder)).toEqual([]);
  expect(() => ledgers.getFootprint('/x', 'a')).toThrow(/was damaged/);
  expect(ledgers.getFootprint('/x', 'a')).toBeNull();
});
