/*
 * Shows an empty page titled by the kind of widget: 'wheel' gets one title, any other kind the
 * second. The way back is the caller's onBack.
 */
import { EmptyPage } from '../kit/page/page.tsx';
import { useT } from '../kit/text.ts';
import type { LuckyKind } from '../system/app-view.ts';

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
