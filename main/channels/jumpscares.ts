import type { jumpscareRows } from '#shared/channels/jumpscares.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { ok } from '#shared/result.ts';
import type { JumpscareMapping } from '#shared/rules/effects.ts';
import type { EffectSettings } from '../live/go-live/effect-settings.ts';
import type { LiveLists } from '../live/go-live/live-lists.ts';
import type { LiveManager } from '../live/live-manager.ts';
import { createRuleFamily } from '../service/rule-family.ts';
import type { ServiceClient } from '../service/service-client.ts';
import type { Uploads } from '../service/uploads/uploads.ts';
import { withMembers } from '../service/with-members.ts';
import { effectSwitch } from './effect-switch.ts';

const PATH = '/api/jumpscare-mappings';

interface Operations {
  service: Pick<ServiceClient, 'get' | 'post' | 'patch' | 'put' | 'del'>;
  manager: Pick<LiveManager, 'switches'>;
  effectSettings: Pick<EffectSettings, 'jumpscares'>;
  lists: Pick<LiveLists, 'scares'>;
  uploads: Pick<Uploads, 'pickJumpscareImage'>;
}

export function jumpscareChannels({
  service,
  manager,
  effectSettings,
  lists,
  uploads,
}: Operations): HandlersOf<typeof jumpscareRows> {
  const jumpscares = effectSwitch(manager.switches, 'jumpscares', effectSettings.jumpscares);
  const rules = createRuleFamily<JumpscareMapping>({
    service,
    path: PATH,
    member: 'mapping',
    changed: lists.scares.refresh,
  });
  return {
    GET_JUMPSCARE_SETTINGS: jumpscares.read,
    SET_JUMPSCARE_ENABLED: jumpscares.write,
    async GET_JUMPSCARE_MAPPINGS() {
      const answer = withMembers(
        ['mappings'],
        await service.get<{ mappings: JumpscareMapping[]; images?: { used: number } }>(PATH),
      );
      if (!answer.ok) return answer;
      const { mappings, images = null } = answer.data;
      return ok({ mappings, images });
    },
    CREATE_JUMPSCARE_MAPPING: rules.create,
    UPDATE_JUMPSCARE_MAPPING: rules.update,
    DELETE_JUMPSCARE_MAPPING: rules.delete,
    PICK_JUMPSCARE_MEDIA: uploads.pickJumpscareImage,
  };
}
