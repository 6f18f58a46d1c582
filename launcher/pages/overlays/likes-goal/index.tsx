import { EmptyPage } from '#launcher/kit/page/page.tsx';
import { useT } from '#launcher/kit/text.ts';

export interface LikesGoalEditorViewProps {
  overlayId: string;
  elementId: string;
  onBack: () => void;
}

/** The bar that fills with the viewers' likes. */
export function LikesGoalEditorView(_: LikesGoalEditorViewProps) {
  const t = useT();
  return <EmptyPage icon="heart" title={t('Likes goal')} />;
}
