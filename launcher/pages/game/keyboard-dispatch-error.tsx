import { plainWords } from '#launcher/data/error-words.ts';
import { useKeyboardQueueStatus } from '#launcher/data/keyboard.ts';
import { QsInlineAlert } from '#launcher/kit/inline-notes.tsx';
import { useT } from '#launcher/kit/text.ts';

/** Why the last key press didn't reach this game; cleared by the next successful one. */
export function KeyboardDispatchError({ gameId }: { gameId: string }) {
  const t = useT();
  const { data: status } = useKeyboardQueueStatus();
  if (status?.lastError?.gameId !== gameId) return null;
  return (
    <QsInlineAlert tone="bad" icon="kb" title={t("A key press didn't reach the game")}>
      {plainWords(status.lastError)}
    </QsInlineAlert>
  );
}
