import { t } from '#launcher/kit/text.ts';
import { api } from './api.ts';
import { stableQuery, useSwitchWrite } from './query.ts';
import { muteWheelKeys } from './query-keys.ts';

export const muteWheelOpts = { record: stableQuery(muteWheelKeys.record, () => api.getMuteWheel()) };

/** A new wheel's words on stream, in the interface's language. */
const localizedWords = () => ({
  muteTitle: t('Mute wheel'),
  demuteTitle: t('Demute wheel'),
  mutedLabel: t('Muted'),
  unmutedLabel: t('Unmuted'),
  nothingLabel: t('Safe'),
});

/** The first write creates the wheel, so it brings the words along. */
export const useSetMuteWheelEnabled = (exists: boolean) =>
  useSwitchWrite(
    (enabled) =>
      api.updateMuteWheel(exists ? { enabled } : { enabled, config: { style: { text: localizedWords() } } }),
    muteWheelKeys.record,
  );
