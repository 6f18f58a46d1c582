/*
 * Opens one like-goal bar for editing. The view loads the overlays, finds the bar by its ids and
 * then hands over to the editor, which owns the draft and the preview's celebration counter. Form
 * and side cards get the same draft, so an edit shows at once in the preview and the milestones.
 * While there is no bar to edit, the same frame shows loading, an error or a notice instead.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { useOverlays } from '#launcher/data/classic-overlays.ts';
import { Card } from '#launcher/kit/card.tsx';
import { PageHead } from '#launcher/kit/page/page-head.tsx';
import { QsPanelError, QsPanelLoading } from '#launcher/kit/panel-states.tsx';
import { SaveStatus } from '#launcher/kit/save-status.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { ClassicOverlay } from '#shared/rules/classic-overlays.ts';
import { LikesGoalForm } from './form.tsx';
import styles from './likes-goal.module.css';
import { HowItWorks, LivePreview, Milestones } from './side-cards.tsx';
import { useBarDraft } from './use-bar-draft.ts';

export interface LikesGoalEditorViewProps {
  overlayId: string;
  elementId: string;
  onBack: () => void;
}

/** The editor of a like-goal bar in one of the older overlays. */
export function LikesGoalEditorView({ overlayId, elementId, onBack }: LikesGoalEditorViewProps) {
  const t = useT();
  const { data: overlays, error, isFetching, refetch } = useOverlays();
  const overlay = overlays?.find(({ id }) => id === overlayId);
  // Undefined means not looked up yet, while -1 means looked up and not found.
  const [position, setPosition] = useState<number>();
  // Setting state while rendering makes React render again at once, without an effect. The check
  // for undefined ends the loop, and since -1 passes for an answer too, a missing bar is looked up
  // just once.
  if (overlay && position === undefined)
    setPosition(overlay.elements.findIndex(({ id, type }) => id === elementId && type === 'like_goal'));

  // An index of -1 has no element, so a missing bar falls through to the notice below.
  if (position !== undefined && overlay?.elements[position])
    return <BarEditor overlay={overlay} position={position} onBack={onBack} />;
  // Loaded data is checked before the error, so a failed refetch doesn't replace a list that is
  // already there with the error panel.
  return (
    <Frame onBack={onBack}>
      <Card className={styles.state}>
        {overlays ? (
          <p>{t('This Likes Goal bar no longer exists.')}</p>
        ) : error ? (
          <QsPanelError
            title={t("Couldn't load your overlays")}
            error={error}
            retrying={isFetching}
            onRetry={() => void refetch()}
          />
        ) : (
          <QsPanelLoading />
        )}
      </Card>
    </Frame>
  );
}

function Frame({
  onBack,
  status,
  children,
}: {
  onBack: () => void;
  status?: ReactNode;
  children: ReactNode;
}) {
  const t = useT();
  return (
    <div className={styles.page} data-fills-window>
      <PageHead
        className={styles.head}
        title={t('Likes Goal bar')}
        backTo={{ label: t('Overlays'), title: t('Overlays') }}
        onBack={onBack}
      >
        {status}
      </PageHead>
      {children}
    </div>
  );
}

/**
 * Mounted once the overlay and its element are known, so the draft hook has a real bar to start
 * from.
 */
function BarEditor({
  overlay,
  position,
  onBack,
}: {
  overlay: ClassicOverlay;
  position: number;
  onBack: () => void;
}) {
  const t = useT();
  const { draft, change, status, flush } = useBarDraft(overlay, position);
  // Just a counter: a changed number tells the preview to play. The form and the play button share
  // it.
  const [celebrateKey, setCelebrateKey] = useState(0);
  const celebrate = () => setCelebrateKey(celebrateKey + 1);
  // The null leaves the status without a word while nothing has been saved.
  const words = { idle: null, saved: t('Saved'), error: t('Save failed') };
  return (
    <Frame onBack={onBack} status={<SaveStatus look="chip" status={status} words={words} onRetry={flush} />}>
      <div className={styles.column}>
        <LikesGoalForm draft={draft} onChange={change} onCelebratePreview={celebrate} />
      </div>
      <div className={styles.column}>
        <LivePreview config={draft} celebrateKey={celebrateKey} onCelebrate={celebrate} />
        <Milestones config={draft} />
        <HowItWorks />
      </div>
    </Frame>
  );
}
