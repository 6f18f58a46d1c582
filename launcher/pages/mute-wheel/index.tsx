import { EmptyPage } from '#launcher/kit/page/page.tsx';
import { useT } from '#launcher/kit/text.ts';

export interface QuietMuteWheelPageProps {
  onBack: () => void;
}

/** The wheel that decides how long the streamer stays mute. */
export function QuietMuteWheelPage({ onBack }: QuietMuteWheelPageProps) {
  const t = useT();
  return <EmptyPage icon="sound" title={t('Mute Wheel')} onBack={onBack} />;
}
