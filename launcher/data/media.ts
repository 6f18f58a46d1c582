import { queryOptions, useIsMutating, useQuery, useSuspenseQuery } from '@tanstack/react-query';
import { SOUND_MAX_BYTES } from '#shared/app/media-files.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { markStale, stableQuery, useWrite } from './query.ts';
import { queryClient } from './query-client.ts';
import { mediaKeys } from './query-keys.ts';
import { sentOnce } from './saving/lanes.ts';

const AUDIO_FILE_EXTENSIONS = ['mp3', 'wav', 'ogg', 'webm'] as const;

/** Messages of the errors with which a dropped file is refused before it is read. */
export const UNSUPPORTED_AUDIO_TYPE = 'UNSUPPORTED_AUDIO_TYPE';
export const AUDIO_TOO_LARGE = 'AUDIO_TOO_LARGE';

function isAudioFileName(name: string): boolean {
  const extension = name.includes('.') ? name.split('.').at(-1)?.toLowerCase() : undefined;
  return AUDIO_FILE_EXTENSIONS.some((known) => known === extension);
}

export const mediaOpts = {
  banner: queryOptions({
    queryKey: mediaKeys.banner,
    queryFn: async () => unwrapIpc(await api.getBanner()),
  }),
  changelogs: stableQuery(mediaKeys.changelogs, () => api.getChangelogs()),
  userAudio: stableQuery(mediaKeys.userAudio, () => api.getUserAudio()),
  bugReportCategories: stableQuery(mediaKeys.bugReportCategories, () => api.getBugReportCategories()),
  news: stableQuery(mediaKeys.news, () => api.getNews()),
};

export const useBanner = () => useQuery({ ...mediaOpts.banner, refetchInterval: 15_000 });
export const useChangelogs = () => useQuery(mediaOpts.changelogs);
export const useUserAudio = () => useSuspenseQuery(mediaOpts.userAudio);
export const useBugReportCategories = () => useQuery(mediaOpts.bugReportCategories);
export const useNews = () => useQuery(mediaOpts.news);

/** At once, or a sound that is chosen right away would read as missing until the list is back. */
function addToLibrary(sound: AudioUpload | null): void {
  if (!sound) return;
  queryClient.setQueryData(mediaOpts.userAudio.queryKey, (sounds) =>
    !sounds || sounds.some(({ id }) => id === sound.id) ? sounds : [sound, ...sounds],
  );
}

/** Knows a new upload before anything has rendered again. */
export const isInLibrary = (soundId: string | null): boolean =>
  queryClient.getQueryData(mediaOpts.userAudio.queryKey)?.some(({ id }) => id === soundId) ?? false;

const addSound = {
  mutationKey: mediaKeys.addSound,
  onSuccess: addToLibrary,
  // Also after a failure: only the answer may have been lost.
  onSettled: () => markStale(mediaKeys.userAudio),
  // The pages have their own texts for a cancelled picker, a full library and a wrong file.
  meta: { showsOwnErrors: true },
};

export const usePickAndUploadAudio = () => useWrite(() => api.pickAndUploadAudio(), addSound);

async function uploadAudioFile(file: File) {
  if (!isAudioFileName(file.name)) throw new Error(UNSUPPORTED_AUDIO_TYPE);
  if (file.size > SOUND_MAX_BYTES) throw new Error(AUDIO_TOO_LARGE);
  return api.uploadAudioFile({ fileName: file.name, bytes: new Uint8Array(await file.arrayBuffer()) });
}
export const useUploadAudioFile = () => useWrite(uploadAudioFile, addSound);

/** Also for an upload that began before the page was opened. */
export const useIsAddingSounds = () => useIsMutating({ mutationKey: mediaKeys.addSound }) > 0;

const deleteAudio = sentOnce((id: string) => api.deleteAudio(id));
export const useDeleteAudio = () =>
  useWrite(deleteAudio, {
    onSuccess(_, id) {
      queryClient.setQueryData(mediaOpts.userAudio.queryKey, (sounds) =>
        sounds?.filter((sound) => sound.id !== id),
      );
    },
    onSettled: () => markStale(mediaKeys.userAudio),
  });
