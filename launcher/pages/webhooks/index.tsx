import { EmptyPage } from '#launcher/kit/page/page.tsx';
import { useT } from '#launcher/kit/text.ts';

export interface QuietWebhooksPageProps {
  onBack: () => void;
}

/** Requests to the streamer's own tools. */
export function QuietWebhooksPage({ onBack }: QuietWebhooksPageProps) {
  const t = useT();
  return <EmptyPage icon="webhook" title={t('Webhooks')} onBack={onBack} />;
}
