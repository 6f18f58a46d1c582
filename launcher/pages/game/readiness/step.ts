import type { MouseEventHandler, ReactNode } from 'react';

/** A step's call to action. */
export interface ReadinessCta {
  label: string;
  /** Defaults to primary. */
  tone?: 'primary' | 'secondary' | 'warn';
  lead?: 'play' | 'spin' | 'wrench' | 'restart' | 'wand' | 'ring';
  onClick?: MouseEventHandler;
  disabled?: boolean;
  title?: string;
}

/** One row of the setup checklist. */
export interface ReadinessStep {
  key: string;
  /** "next" is to be done now; "todo" waits for an earlier step. */
  state: 'done' | 'next' | 'busy' | 'warn' | 'bad' | 'todo';
  title: ReactNode;
  detail?: ReactNode;
  /** Shown on a line of its own. */
  sub?: ReactNode;
  /** Shown beside the title. */
  extra?: ReactNode;
  cta?: ReadinessCta;
}
