import { EmptyPage } from '#launcher/kit/page/page.tsx';
import { useT } from '#launcher/kit/text.ts';

export type SoundsFocus = 'soundboard' | 'jumpscare';

export interface QuietSoundsPageProps {
  focus: SoundsFocus;
  onOpenAudioSettings: () => void;
  onSwitch: (focus: SoundsFocus) => void;
}

/** Sounds and scares that viewers set off. */
export function QuietSoundsPage({ focus }: QuietSoundsPageProps) {
  const t = useT();
  return <EmptyPage icon={focus === 'soundboard' ? 'sound' : 'ghost'} title={t('Darade & Vodire')} />;
}
