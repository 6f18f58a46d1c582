import { useEffect, useEffectEvent } from 'react';

const ANSWERS_ITSELF = 'button, a, input, textarea, select, summary, [role=button]';

/** Enter runs the screen's main action, unless the focused element has a use for it. */
export function useEnterKey(action: (() => void) | undefined): void {
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (!action || event.key !== 'Enter' || event.defaultPrevented || event.repeat) return;
    if (document.activeElement?.matches(ANSWERS_ITSELF)) return;
    event.preventDefault();
    action();
  });
  useEffect(() => {
    const pressed = (event: KeyboardEvent) => press(event);
    window.addEventListener('keydown', pressed);
    return () => window.removeEventListener('keydown', pressed);
  }, []);
}
