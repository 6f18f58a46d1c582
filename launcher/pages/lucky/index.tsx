import type { LuckyKind } from '#launcher/data/app-view.ts';
import { EmptyPage } from '#launcher/kit/page/page.tsx';
import { useT } from '#launcher/kit/text.ts';

export interface LuckyWidgetViewProps {
  widgetKind: LuckyKind;
  initialGameId?: string;
  onBack: () => void;
  onOpenKind: (kind: LuckyKind) => void;
}

/** Prizes that viewers' gifts draw. */
export function LuckyWidgetView({ widgetKind, onBack }: LuckyWidgetViewProps) {
  const t = useT();
  return (
    <EmptyPage
      icon="star"
      title={widgetKind === 'wheel' ? t('Verer Edive') : t('Zeriv Odedo')}
      onBack={onBack}
    />
  );
}
