/*
 * Reads and writes the mute wheel's record and passes control commands and test frames to the main
 * process. Updates and URL regeneration are record writes on the same cache key, and each answer
 * replaces the whole cached record. The update that creates the wheel also gets its words
 * translated, which depends on seeing the record as the previous write left it.
 */
import { useQuery } from '@tanstack/react-query';
import { t } from '#launcher/kit/text.ts';
import { recordOrEmpty } from '#shared/is-record.ts';
import type { MuteWheelDto } from '#shared/mute-wheel/config.ts';
import type { MuteWheelControlInput, MuteWheelTestStatus } from '#shared/mute-wheel/desktop-state.ts';
import type { MuteWheelLiveFrame } from '#shared/mute-wheel/frame.ts';
import type { MuteWheelUpdateRequest } from '#shared/mute-wheel/request-schema.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { keptFresh, stableQuery } from './query.ts';
import { muteWheelKeys } from './query-keys.ts';
import { recordWrite, useRecordWrite } from './saving/record-write.ts';

export const MUTE_AUTOSAVE_MS = 450;

export const muteWheelOpts = {
  record: { ...stableQuery(muteWheelKeys.record, () => api.getMuteWheel()), retry: 1 },
};

export const useMuteWheelQuery = () => useQuery({ ...muteWheelOpts.record, ...keptFresh });

/** A new wheel's words on stream, in the interface's language. */
export const localizedMuteWords = () => ({
  muteTitle: t('Mute wheel'),
  demuteTitle: t('Demute wheel'),
  mutedLabel: t('Muted'),
  unmutedLabel: t('Unmuted'),
  nothingLabel: t('Safe'),
});

/** The first write creates the wheel, so it translates every word that is still the default. */
function withFirstWriteDefaults(
  input: MuteWheelUpdateRequest,
  stored?: MuteWheelDto,
): MuteWheelUpdateRequest {
  // Without a stored record it is unknown whether the wheel exists, so the input is sent as it is,
  // just as for an existing wheel.
  if (!stored || stored.exists) return input;
  const defaults = recordOrEmpty(stored.config.style.text);
  // Keeps just the words that differ from the default. A sent 'Hush' stays, while a label sent
  // with its default text counts as untouched and gets the translation.
  const edited = Object.entries(recordOrEmpty(input.config?.style?.text)).flatMap(([field, word]) =>
    typeof word === 'string' && word !== defaults[field] ? [[field, word] as const] : [],
  );
  // The edited words come last, so they win over the translations.
  const text = { ...localizedMuteWords(), ...Object.fromEntries(edited) };
  // The spreads keep the other settings of the request, such as a scale sent along with a label. A
  // request with just `enabled` gains a config that holds nothing but the words.
  return { ...input, config: { ...input.config, style: { ...input.config?.style, text } } };
}

const wholeRecord = {
  key: () => muteWheelOpts.record.queryKey,
  // The answer is the complete record, so nothing of the old one is merged in. The next write in
  // line then finds exists: true.
  answered: (_: MuteWheelDto, answer: MuteWheelDto) => answer,
};

/** Every write of the record waits for the one before it, whichever page sends it. */
export const updateMuteWheel = recordWrite({
  ...wholeRecord,
  send: (input: MuteWheelUpdateRequest, stored) => api.updateMuteWheel(withFirstWriteDefaults(input, stored)),
});
const regenerateMuteWheelUrl = recordWrite<void, MuteWheelDto, MuteWheelDto>({
  ...wholeRecord,
  send: () => api.regenerateMuteWheelUrl(),
});

type Meta = { showsOwnErrors: boolean };
export const useUpdateMuteWheel = (meta?: Meta) => useRecordWrite(updateMuteWheel, meta);
export const useRegenerateMuteWheelUrl = (meta?: Meta) => useRecordWrite(regenerateMuteWheelUrl, meta);
/**
 * Goes through updateMuteWheel, so switching on a wheel that doesn't exist yet also brings the
 * translated words.
 */
export const useSetMuteWheelEnabled = () =>
  useRecordWrite((enabled: boolean) => updateMuteWheel({ enabled }));

/**
 * Asks the main process on each call and rejects on a failed answer, unlike the two functions
 * below.
 */
export const readMuteWheelState = async () => unwrapIpc(await api.getMuteWheelState());

/** Whether it was done. Never rejects. */
export const controlMuteWheel = (control: MuteWheelControlInput): Promise<boolean> =>
  api.muteWheelControl(control).then(
    ({ ok }) => ok,
    () => false,
  );

/** A null frame empties the browser source. Resolves to null on any failure. */
export const sendMuteWheelTestFrame = (
  frame: MuteWheelLiveFrame | null,
): Promise<MuteWheelTestStatus | null> =>
  api
    .muteWheelTestFrame(frame)
    .then((answer) => unwrapIpc(answer).status)
    .catch(() => null);
