import { EmptyPage } from '#launcher/kit/page/page.tsx';
import { useT } from '#launcher/kit/text.ts';

export interface QuietSupportPageProps {
  /** The open conversation. */
  ticketId?: string;
  onOpenTicket: (ticketId: string) => void;
  onBack: () => void;
}

/** Conversations with the team, and quick fixes. */
export function QuietSupportPage({ onBack }: QuietSupportPageProps) {
  const t = useT();
  return <EmptyPage icon="support" title={t('Help & support')} onBack={onBack} />;
}
