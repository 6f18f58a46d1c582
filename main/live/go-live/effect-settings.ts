/*
 * Builds the settings groups for the live effects and passes what is read on to the live manager.
 * A followed group works like the plain one, except that a successful read also sets a switch or
 * the TTS settings; a failed read leaves the manager as it was. Forgetting covers the groups and
 * the manager together.
 */
import { parseTtsSettings } from '#shared/tts/settings.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import type { SettingsGroup, SettingTexts } from '../../service/settings-group.ts';
import { createSettingsGroup } from '../../service/settings-group.ts';
import type { LiveManager } from '../live-manager.ts';
import { WEBHOOK_CONFIG_REQUEST_TIMEOUT_MS } from './webhook-runtime-config.ts';

/** These switches are on unless the streamer turned them off. */
const isOnByDefault = (stored: string | undefined): boolean => stored !== 'false';

interface Dependencies {
  service: Pick<ServiceClient, 'get' | 'put'>;
  manager: Pick<LiveManager, 'switches' | 'changeTtsSettings' | 'forgetSettings'>;
}

/** The streamer's settings for live effects. Every read also updates the live session. */
export function createEffectSettings({ service, manager }: Dependencies) {
  // Taken once and then changed in place. The manager has to keep this same object, because a
  // replacement would no longer receive the updates below.
  const { switches } = manager;
  const followed = (group: SettingsGroup, follow: (stored: SettingTexts) => void): SettingsGroup => ({
    ...group,
    // Replaces the read spread in above and calls the original through group, so the caller still
    // gets the unchanged answer.
    async read() {
      const answer = await group.read();
      if (answer.ok) follow(answer.data);
      return answer;
    },
  });

  const groups = {
    soundboard: followed(createSettingsGroup({ service, path: '/api/soundboard-settings' }), (stored) => {
      // Only the text 'false' turns it off. A setting that was never saved is undefined and counts
      // as on.
      switches.soundboard = isOnByDefault(stored.enabled);
    }),
    jumpscares: followed(createSettingsGroup({ service, path: '/api/jumpscare-settings' }), (stored) => {
      switches.jumpscares = isOnByDefault(stored.enabled);
    }),
    webhooks: followed(
      createSettingsGroup({
        service: {
          // Only reads get this time limit; saving goes through the service's own put.
          get: (path) => service.get(path, { timeoutMs: WEBHOOK_CONFIG_REQUEST_TIMEOUT_MS }),
          put: service.put,
        },
        path: '/api/webhook-settings',
        waitsForSave: true,
      }),
      (stored) => {
        switches.webhooks = isOnByDefault(stored.enabled);
      },
    ),
    tts: followed(
      createSettingsGroup({ service, path: '/api/tts-settings', keepsLastRead: true }),
      (stored) => manager.changeTtsSettings(parseTtsSettings(stored)),
    ),
    /** Only the interface uses these: it plays the sounds. */
    soundOverlap: createSettingsGroup({ service, path: '/api/sound-overlap-settings' }),
  };

  return {
    ...groups,
    /** For a change of account: nothing carries over to the next streamer. */
    forget(): void {
      // This includes soundOverlap, whose reads don't touch the manager. A group added above is
      // covered without a change here.
      for (const group of Object.values(groups)) group.forget();
      manager.forgetSettings();
    },
  };
}

export type EffectSettings = ReturnType<typeof createEffectSettings>;
