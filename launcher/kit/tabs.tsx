import type { KeyboardEvent, ReactNode } from 'react';
import { useId } from 'react';
import { focusOn } from './layers/focus.ts';
import styles from './tabs.module.css';

interface TabsProps<I extends string> {
  label: string;
  tabs: readonly { id: I; label: ReactNode; count?: number }[];
  /** "cards": large tabs that share the width. */
  look?: 'line' | 'cards';
  active: I;
  onChange: (id: I) => void;
  /** What the active tab shows. */
  children: ReactNode;
}

const STEPS: Partial<Record<string, number>> = { ArrowRight: 1, ArrowLeft: -1 };

/** A tab list with its panel. */
export function Tabs<I extends string>({
  label,
  tabs,
  look = 'line',
  active,
  onChange,
  children,
}: TabsProps<I>) {
  const id = useId();

  function handleKey(event: KeyboardEvent<HTMLElement>) {
    const at = tabs.findIndex((tab) => tab.id === active);
    const step = STEPS[event.key];
    const next = step
      ? tabs.at((at + step) % tabs.length)
      : event.key === 'Home'
        ? tabs[0]
        : event.key === 'End' && tabs.at(-1);
    if (!next) return;
    event.preventDefault();
    onChange(next.id);
    focusOn(event.currentTarget.querySelector<HTMLElement>(`[data-tab="${next.id}"]`));
  }

  return (
    <>
      <div
        role="tablist"
        aria-label={label}
        className={look === 'cards' ? styles.cards : styles.tabs}
        onKeyDown={handleKey}
        tabIndex={-1}
      >
        {tabs.map((tab) => (
          <button
            key={tab.id}
            type="button"
            role="tab"
            id={`${id}-${tab.id}`}
            data-tab={tab.id}
            aria-selected={tab.id === active}
            aria-controls={`${id}-panel`}
            tabIndex={tab.id === active ? 0 : -1}
            onClick={() => onChange(tab.id)}
          >
            {tab.label}
            {tab.count !== undefined && <small>{tab.count}</small>}
          </button>
        ))}
      </div>
      <div role="tabpanel" id={`${id}-panel`} aria-labelledby={`${id}-${active}`}>
        {children}
      </div>
    </>
  );
}
