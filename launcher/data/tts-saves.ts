import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { IpcResult } from '#shared/result.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import { changeTtsSettings } from '#shared/tts/settings.ts';
import { api } from './api.ts';
import { IpcError } from './ipc-error.ts';
import { writePush } from './push-bindings.ts';
import { queryClient } from './query-client.ts';
import { createSaveQueue, saveAtOnce } from './saving/save-queue.ts';
import { accountForgotten } from './sign-in.ts';
import { ttsOpts } from './tts.ts';

type SaveKey = Exclude<keyof TtsSettings, 'fanClubMinLevel'>;

const SENDERS: Record<SaveKey, (settings: TtsSettings) => Promise<IpcResult<unknown>>> = {
  enabled: ({ enabled }) => api.setTtsEnabled(enabled),
  language: ({ language }) => api.setTtsLanguage(language),
  voice: ({ voice }) => api.setTtsVoice(voice),
  randomMode: ({ randomMode }) => api.setTtsRandomMode(randomMode),
  volume: ({ volume }) => api.setTtsVolume(volume),
  playbackGapMs: ({ playbackGapMs }) => api.setTtsPlaybackGap(playbackGapMs),
  requirePrefix: ({ requirePrefix }) => api.setTtsRequirePrefix(requirePrefix),
  commandPrefix: ({ commandPrefix }) => api.setTtsCommandPrefix(commandPrefix),
  minMessageLength: ({ minMessageLength }) => api.setTtsMinMessageLength(minMessageLength),
  maxCommentLength: ({ maxCommentLength }) => api.setTtsMaxCommentLength(maxCommentLength),
  blockLetterSpam: ({ blockLetterSpam }) => api.setTtsBlockLetterSpam(blockLetterSpam),
  blockMentions: ({ blockMentions }) => api.setTtsBlockMentions(blockMentions),
  blockedWords: ({ blockedWords }) => api.setTtsBlockedWords(blockedWords),
  allowedUsers: ({ allowedUsers, fanClubMinLevel }) => api.setTtsAllowedUsers(allowedUsers, fanClubMinLevel),
  allowModerators: ({ allowModerators }) => api.setTtsAllowModerators(allowModerators),
  userCooldownMs: ({ userCooldownMs }) => api.setTtsUserCooldown(userCooldownMs),
};
const SAVE_KEYS = Object.keys(SENDERS) as SaveKey[];

/** The audience and its level are saved together. */
const savedValue = (settings: TtsSettings, key: SaveKey): string =>
  JSON.stringify(key === 'allowedUsers' ? [settings[key], settings.fanClubMinLevel] : settings[key]);

const FAILURE_TOAST = 'tts-save';

export const ttsSaves = createSaveQueue({
  onFailure: (error, retry) =>
    notify.error(t("Couldn't save your text to speech change"), {
      id: FAILURE_TOAST,
      description:
        (error instanceof IpcError && error.message) ||
        t('Your change is kept here; press Retry to send it again.'),
      action: { label: t('Retry'), onClick: retry },
    }),
});

// The toast ends with its cause: everything is saved after all, or the sign-in is over.
ttsSaves.state.subscribe(() => ttsSaves.state.get().status === 'saved' && notify.withdraw(FAILURE_TOAST));
accountForgotten.on(() => notify.withdraw(FAILURE_TOAST));

/** Shows a change at once and saves each field that differs. A value that wasn't saved stays, and is in force. */
export async function saveTtsSettings(change: Partial<TtsSettings>): Promise<void> {
  const { queryKey } = ttsOpts.settings;
  const before = queryClient.getQueryData(queryKey);
  if (!before) return;
  const after = changeTtsSettings(before, change);
  const changed = SAVE_KEYS.filter((key) => savedValue(before, key) !== savedValue(after, key));
  if (changed.length) writePush(queryKey, after);
  await Promise.all(changed.map((key) => saveAtOnce(ttsSaves, key, () => SENDERS[key](after))));
}
