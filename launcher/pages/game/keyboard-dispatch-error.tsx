import { useEffect, useState } from 'react';
// biome-ignore lint/style/noRestrictedImports: this call has no hook in data/ yet
import { api } from '#launcher/data/api.ts';
import { QsInlineAlert } from '#launcher/kit/inline-notes.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { KeyboardQueueStatus } from '#shared/games/keyboard.ts';

/** Why the last key press didn't reach this game; gone with the next one that does. */
export function KeyboardDispatchError({ gameId }: { gameId: string }) {
  const t = useT();
  const [status, setStatus] = useState<KeyboardQueueStatus | null>(null);
  useEffect(() => {
    // What was asked for earlier is older than any push.
    let takesAnswer = true;
    const end = api.onKeyboardQueueStatus((pushed) => {
      takesAnswer = false;
      setStatus(pushed);
    });
    api.getKeyboardQueueStatus().then(
      (answer) => takesAnswer && answer.ok && setStatus(answer.data),
      () => {},
    );
    return () => {
      takesAnswer = false;
      end();
    };
  }, []);

  if (status?.lastError?.gameId !== gameId) return null;
  return (
    <QsInlineAlert tone="bad" icon="kb" title={t("A key press didn't reach the game")}>
      {status.lastError.message}
    </QsInlineAlert>
  );
}
