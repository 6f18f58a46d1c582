import { EmptyPage } from '#launcher/kit/page/page.tsx';
import { useT } from '#launcher/kit/text.ts';

/** What the broadcasting program shows over the stream. */
export function QuietOverlaysPage() {
  const t = useT();
  return <EmptyPage icon="layers" title={t('Overlays')} />;
}
