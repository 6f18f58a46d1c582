/*
 * Connects the soundboard channels to the service and to the live session. Creating, updating and
 * deleting go through one rule family, which gets the callback that refreshes the live lists. The
 * list of mappings is read directly from the service, and the on/off setting is left to
 * `effectSwitch`.
 */
import type { soundboardRows } from '#shared/channels/soundboard.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { SoundboardMapping } from '#shared/rules/effects.ts';
import type { EffectSettings } from '../live/go-live/effect-settings.ts';
import type { LiveLists } from '../live/go-live/live-lists.ts';
import type { LiveManager } from '../live/live-manager.ts';
import { createRuleFamily } from '../service/rule-family.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { member } from '../service/with-members.ts';
import { effectSwitch } from './effect-switch.ts';

const PATH = '/api/soundboard-mappings';

interface Operations {
  service: Pick<ServiceClient, 'get' | 'post' | 'patch' | 'put' | 'del'>;
  manager: Pick<LiveManager, 'switches'>;
  effectSettings: Pick<EffectSettings, 'soundboard'>;
  lists: Pick<LiveLists, 'sounds' | 'audio'>;
}

export function soundboardChannels({
  service,
  manager,
  effectSettings,
  lists,
}: Operations): HandlersOf<typeof soundboardRows> {
  // Gets both the manager's live switches and the stored setting, and supplies the two handlers
  // for the enabled state.
  const soundboard = effectSwitch(manager.switches, 'soundboard', effectSettings.soundboard);
  const rules = createRuleFamily<SoundboardMapping>({
    service,
    path: PATH,
    member: 'mapping',
    // Neither refresh is awaited here, so a channel's answer doesn't show that the live lists are
    // already up to date.
    changed() {
      lists.sounds.refresh();
      // The rule may play a sound that came into the library after the session's start.
      lists.audio.refresh();
    },
  });
  return {
    GET_SOUNDBOARD_SETTINGS: soundboard.read,
    SET_SOUNDBOARD_ENABLED: soundboard.write,
    // The service wraps the list in an object; `member` takes it out, so the interface gets the
    // bare list.
    GET_SOUNDBOARD_MAPPINGS: async () =>
      member('mappings', await service.get<{ mappings: SoundboardMapping[] }>(PATH)),
    CREATE_SOUNDBOARD_MAPPING: rules.create,
    UPDATE_SOUNDBOARD_MAPPING: rules.update,
    DELETE_SOUNDBOARD_MAPPING: rules.delete,
  };
}
