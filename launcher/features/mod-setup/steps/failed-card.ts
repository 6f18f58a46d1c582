import type { Translate } from '#launcher/kit/text.ts';
import type { Card } from './parts.tsx';

export const failedCard = (t: Translate): Card => ({
  mark: 'warning',
  tone: 'danger',
  title: t("Install didn't finish"),
  detail: t('Make sure the game is closed, then try again.'),
});
