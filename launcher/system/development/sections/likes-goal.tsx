import { LikesGoalEditorView } from '#launcher/pages/overlays/likes-goal/index.tsx';

/** No control of the application opens this editor. Signed in, it edits the seeded bar. */
export default function LikesGoal() {
  return (
    <div style={{ height: 'calc(100vh - 120px)' }}>
      <LikesGoalEditorView overlayId="classic-1" elementId="classic-1-1" onBack={() => history.back()} />
    </div>
  );
}
