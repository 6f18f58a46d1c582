import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import { recordFor } from './setup/records.ts';
import { createServerStore } from './store.ts';
import { testMachine } from './testing/test-servers.ts';

test.each(['{"half": ', '{"g2": {"ramGb": 3}}'])(
  'keeps a copy of the unreadable store %s',
  async (content) => {
    const machine = await testMachine();
    await writeFiles(machine.folders.userData, { 'mc-server-configs.json': content });
    await createServerStore(machine).setServerConfig('g1', recordFor('/servers/one', null));
    expect(Object.values(await filesBelow(machine.folders.userData))).toContain(content);
    expect([...createServerStore(machine).loadAllConfigs().keys()]).toEqual(['g1']);
  },
);

test('loses none of two changes at once, and shows none that could not be written', async () => {
  const machine = await testMachine();
  const store = createServerStore(machine);
  await store.setServerConfig('g1', recordFor('/servers/one', null));
  await Promise.all([
    store.patchServerConfig('g1', { ramGb: 8 }),
    store.patchServerConfig('g1', { maxPlayers: 3 }),
  ]);
  expect(createServerStore(machine).getServerConfig('g1')).toMatchObject({ ramGb: 8, maxPlayers: 3 });

  await rm(machine.folders.userData, { recursive: true });
  await writeFiles(join(machine.folders.userData, 'mc-server-configs.json'), { 'in-the-way': '' });
  await expect(store.patchServerConfig('g1', { ramGb: 2 })).rejects.toThrow();
  expect(store.getServerConfig('g1')?.ramGb).toBe(8);
});

test('a file that could not be read for a while is read later, and not written over', async () => {
  const machine = await testMachine();
  const path = join(machine.folders.userData, 'mc-server-configs.json');
  await writeFiles(path, { 'in-the-way': '' });
  const store = createServerStore(machine);
  expect(store.getServerConfig('g1')).toBeNull();
  await expect(store.setServerConfig('g2', recordFor('/servers/two', null))).rejects.toThrow();

  await rm(path, { recursive: true });
  await createServerStore(machine).setServerConfig('g1', recordFor('/servers/one', null));
  await store.setServerConfig('g2', recordFor('/servers/two', null));
  expect([...createServerStore(machine).loadAllConfigs().keys()]).toEqual(['g1', 'g2']);
});
