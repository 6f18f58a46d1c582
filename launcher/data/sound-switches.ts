import { api } from './api.ts';
import { writePush } from './push-bindings.ts';
import { jumpscareKeys, soundboardKeys } from './query-keys.ts';
import { createSaveQueue, saveAtOnce } from './saving/save-queue.ts';

const saves = createSaveQueue();

const SWITCHES = {
  soundboard: {
    key: soundboardKeys.settings,
    send: (enabled: boolean) => api.setSoundboardEnabled(enabled),
  },
  jumpscares: {
    key: jumpscareKeys.settings,
    send: (enabled: boolean) => api.setJumpscareEnabled(enabled),
  },
};

/** It is in force at once. What the service doesn't have yet is sent again once it answers. */
export function switchSounds(kind: keyof typeof SWITCHES, enabled: boolean): Promise<boolean> {
  const { key, send } = SWITCHES[kind];
  writePush(key, { enabled });
  return saveAtOnce(saves, kind, () => send(enabled));
}
