import type { Translate } from '#launcher/kit/text.ts';
import type { Card, Install } from './parts.tsx';

export const failedCard = (t: Translate, { hasReason }: Install): Card => ({
  mark: 'warning',
  tone: 'danger',
  title: t("Install didn't finish"),
  // Beside a failed download it would send the streamer the wrong way.
  detail: hasReason ? undefined : t('Make sure the game is closed, then try again.'),
});
