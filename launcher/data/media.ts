import { queryOptions, useMutation, useQuery, useSuspenseQuery } from '@tanstack/react-query';
import type { BugReportInput } from '#shared/support/bug-report.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { markStale, stableQuery, useWrite } from './query.ts';
import { mediaKeys } from './query-keys.ts';

const AUDIO_FILE_EXTENSIONS = ['mp3', 'wav', 'ogg', 'webm'] as const;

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

// The pages tell apart a closed file picker, a full library and a wrong file, each in its own words.
const meta = { showsOwnErrors: true };

export const usePickAndUploadAudio = () =>
  useMutation({
    mutationFn: async () => unwrapIpc(await api.pickAndUploadAudio()),
    onSuccess: (upload) => upload && markStale(mediaKeys.userAudio),
    meta,
  });

export const useUploadAudioFile = () =>
  useMutation({
    async mutationFn(file: File) {
      if (!isAudioFileName(file.name)) throw new Error('UNSUPPORTED_AUDIO_TYPE');
      const bytes = new Uint8Array(await file.arrayBuffer());
      return unwrapIpc(await api.uploadAudioFile({ fileName: file.name, bytes }));
    },
    onSuccess: () => markStale(mediaKeys.userAudio),
    meta,
  });

export const useDeleteAudio = () => useWrite((id: string) => api.deleteAudio(id), mediaKeys.userAudio);
export const useSubmitBugReport = () => useWrite((report: BugReportInput) => api.submitBugReport(report));
