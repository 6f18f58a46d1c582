/*
 * Holds the platform, text and save state for entering a first username, for a view to draw.
 * Typing updates the text, and save passes the cleaned handle to onSave.
 */
import { useState } from 'react';
import { useT } from '#launcher/kit/text.ts';
import type { LiveIdentity } from '#shared/account/account.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { errorText } from '#shared/result.ts';
import { cleanHandle, isValidHandle } from '../live/live-handle.ts';

/** A first username and its save. After a success it stays saving, until the owner moves on. */
export function useHandleEntry(onSave: (identity: LiveIdentity) => Promise<unknown>) {
  const t = useT();
  const [platform, setPlatform] = useState<LivePlatform>('tiktok');
  const [text, setText] = useState('');
  const [isSaving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const handle = cleanHandle(text);

  return {
    platform,
    setPlatform,
    text,
    handle,
    isValid: isValidHandle(platform, text),
    isSaving,
    error,
    // Also drops the last error, which was about the earlier text.
    type(typed: string) {
      setText(typed);
      setError(null);
    },
    async save() {
      // Stops only a second save while one runs. Validity isn't checked here; isValid is returned
      // for the caller to act on.
      if (isSaving) return;
      setError(null);
      setSaving(true);
      try {
        await onSave({ platform, handle });
      } catch (failure) {
        // Only a failure ends the saving state, which allows another try.
        setError(errorText(failure, t('Failed to set handle')));
        setSaving(false);
      }
    },
  };
}
