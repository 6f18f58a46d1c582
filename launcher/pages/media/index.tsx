import { EmptyPage } from '#launcher/kit/page/page.tsx';
import { useT } from '#launcher/kit/text.ts';

/** The sounds that the streamer has uploaded. */
export function MediaView() {
  const t = useT();
  return <EmptyPage icon="music" title={t('Media')} />;
}
