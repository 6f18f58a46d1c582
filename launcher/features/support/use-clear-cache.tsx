/*
 * Puts the question about unsent text in front of clearing the cache. The caller has to render
 * `question`, because with a draft present the clearing starts only when that dialog is confirmed.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { runClearCache } from '#launcher/data/settings.ts';
import { useT } from '#launcher/kit/text.ts';
import { useUnsentQuestion } from './use-unsent-question.tsx';

/** Clears the cache and reloads. */
export function useClearCache(): { clear: () => void; isClearing: boolean; question: ReactNode } {
  const t = useT();
  const [isClearing, setClearing] = useState(false);
  const words = {
    title: t('Clear cache and reload?'),
    body: t(
      'The app reloads to download banners and sounds again. Your settings stay, but this unsent text will be lost:',
    ),
    confirmLabel: t('Clear cache & reload'),
  };
  const { start, question } = useUnsentQuestion(words, () => {
    // Not reached when the dialog is cancelled, so `isClearing` then stays false.
    setClearing(true);
    void runClearCache();
  });
  return { clear: start, isClearing, question };
}
