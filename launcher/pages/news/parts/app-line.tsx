/*
 * Shows the installed version with a short note on the updater's state, joined by dotted, which
 * leaves out a note that is null or empty.
 */
import { useQuery } from '@tanstack/react-query';
import type { AutoUpdateUiState } from '#launcher/data/auto-update.ts';
import { systemOpts, useAutoUpdateStatus } from '#launcher/data/system.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { dotted, Meta } from './text.tsx';

function updateNote(update: AutoUpdateUiState | undefined, t: Translate): string | null {
  switch (update?.state) {
    case 'downloaded':
      return t('v{version} ready to install', { version: update.info.version });
    case 'available':
    case 'downloading':
      // An available update is worded like one being downloaded. Without a version the falsy value
      // itself is returned, and the line shows no note.
      return update.info.version && t('downloading v{version}', { version: update.info.version });
    case 'current':
      return t('up to date');
    default:
      return null;
  }
}

/** The installed version, and what the updater knows. */
export function AppLine() {
  const t = useT();
  const app = useQuery(systemOpts.appVersion).data;
  const update = useAutoUpdateStatus().data;
  if (!app) return null;
  const { version, dev } = app;
  // A development build keeps the "off" tone and its own note, whatever the updater reports.
  return (
    <Meta tone={!dev && update?.state === 'current' ? 'ok' : 'off'}>
      {dotted(t('You have v{version}', { version }), dev ? t('dev build') : updateNote(update, t))}
    </Meta>
  );
}
