/*
 * Shows an inline alert while useKeyPressError reports an error for the given game, with the raw
 * error put through plainWords, and renders nothing otherwise.
 */
import { plainWords } from '#launcher/data/error-words.ts';
import { useKeyPressError } from '#launcher/data/keyboard.ts';
import { QsInlineAlert } from '#launcher/kit/inline-notes.tsx';
import { useT } from '#launcher/kit/text.ts';

export function KeyboardDispatchError({ gameId }: { gameId: string }) {
  const t = useT();
  const error = useKeyPressError(gameId);
  if (!error) return null;
  return (
    <QsInlineAlert tone="bad" icon="kb" title={t("A key press didn't reach the game")}>
      {plainWords(error)}
    </QsInlineAlert>
  );
}
