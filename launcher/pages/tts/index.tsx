import { EmptyPage } from '#launcher/kit/page/page.tsx';
import { useT } from '#launcher/kit/text.ts';

export interface QuietTtsPageProps {
  onOpenSettings: () => void;
}

/** Whose messages are read aloud, and how. */
export function QuietTtsPage(_: QuietTtsPageProps) {
  const t = useT();
  return <EmptyPage icon="chat" title={t('Text to speech')} />;
}
