import { useState } from 'react';

/**
 * A stored number that shows what was chosen until the store has caught up, so that quick presses count on and a
 * slider doesn't jump back. `save` resolves to whether it worked.
 */
export function useSavedNumber(stored: number, save: (value: number) => Promise<boolean>) {
  const [chosen, setChosen] = useState<{ value: number; isSaved: boolean } | null>(null);
  if (chosen?.isSaved && chosen.value === stored) setChosen(null);

  async function commit(value: number): Promise<void> {
    const sent = { value, isSaved: false };
    setChosen(sent);
    const outcome = (await save(value)) ? { value, isSaved: true } : null;
    setChosen((latest) => (latest === sent ? outcome : latest));
  }

  return {
    value: chosen?.value ?? stored,
    onChange: (value: number) => setChosen({ value, isSaved: false }),
    onCommit: (value: number) => void commit(value),
  };
}
