/*
 * Provides tests with a sample game and a host on which that game is registered and installed.
 */
import { cp } from 'node:fs/promises';
import { join } from 'node:path';
import { setGamePorts } from '../../../mods/game-registry.ts';
import { setInstall } from '../../../mods/ledger/ledgers.ts';
import { testEngineHost } from '../../../mods/testing/engine-host.ts';

export const GAME_ID = 'game-call-of-duty-black-ops-3-zombies';

/**
 * The profile and the app ID belong together: cfgOf refuses the game if '311210' isn't listed
 * under 'black-ops-3'.
 */
export const blackOps3 = {
  id: GAME_ID,
  name: 'Black Ops III Zombies',
  engine: 'call_of_duty_zombies',
  steamAppId: '311210',
  engineConfig: {
    engine: 'call_of_duty_zombies',
    profile: 'black-ops-3',
    exeName: 'BlackOps3.exe',
    processName: 'BlackOps3',
    modFolder: 'kelvori',
    install: { root: 'game', path: 'mods/kelvori' },
    transport: {
      kind: 'bo3-config-inbox',
      eventFile: 'mods/kelvori/kvr_event.cfg',
      logFile: 'console_mp.log',
      triggerKey: 'F8',
    },
    launchArgs: [],
  },
};

/** A fake host with the game registered and installed, and with the files that ship beside the application. */
export async function blackOps3Host() {
  const host = await testEngineHost();
  // The source path is relative to the working directory, so tests have to run from the folder
  // that holds `resources`. The target name is the one that runtimeResource looks for.
  await cp('resources/call-of-duty-zombies', join(host.root, 'call-of-duty-zombies'), { recursive: true });
  setGamePorts([blackOps3]);
  setInstall(GAME_ID, { path: host.game, sourceHash: '' });
  return host;
}
