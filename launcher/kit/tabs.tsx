import type { KeyboardEvent, ReactNode } from 'react';
import { useId } from 'react';
import { focusOn } from './layers/focus.ts';
import styles from './tabs.module.css';

interface TabListProps<I extends string> {
  label: string;
  tabs: readonly { id: I; label: ReactNode; count?: number }[];
  /** "cards": large tabs that share the width. */
  look?: 'line' | 'cards';
  active: I;
  onChange: (id: I) => void;
  /** The start of the ids that tie the tabs to their panel. */
  id?: string;
}

const STEPS: Partial<Record<string, number>> = { ArrowRight: 1, ArrowLeft: -1 };

/** The tabs alone, for a layout in which their panel doesn't follow them. */
export function TabList<I extends string>({
  label,
  tabs,
  look = 'line',
  active,
  onChange,
  id,
}: TabListProps<I>) {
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
          id={id && `${id}-${tab.id}`}
          data-tab={tab.id}
          aria-selected={tab.id === active}
          aria-controls={id && `${id}-panel`}
          tabIndex={tab.id === active ? 0 : -1}
          onClick={() => onChange(tab.id)}
        >
          {tab.label}
          {tab.count !== undefined && <small>{tab.count}</small>}
        </button>
      ))}
    </div>
  );
}

/** A tab list with its panel; `children` is what the active tab shows. */
export function Tabs<I extends string>({
  children,
  ...list
}: Omit<TabListProps<I>, 'id'> & { children: ReactNode }) {
  const id = useId();
  return (
    <>
      <TabList {...list} id={id} />
      <div role="tabpanel" id={`${id}-panel`} aria-labelledby={`${id}-${list.active}`}>
        {children}
      </div>
    </>
  );
}
