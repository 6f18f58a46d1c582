import type { ReactNode } from 'react';

/** The one thing to press for a step. */
export interface ReadinessCta {
  label: string;
  /** Absent: primary. */
  tone?: 'primary' | 'secondary' | 'warn';
  lead?: 'play' | 'spin' | 'wrench' | 'restart' | 'wand' | 'ring';
  onClick?: () => void;
  disabled?: boolean;
  title?: string;
}

/** One row of the checklist that stands between a game and its gifts. */
export interface ReadinessStep {
  key: string;
  /** "next" is to be done now; "todo" waits for an earlier step. */
  state: 'done' | 'next' | 'busy' | 'warn' | 'bad' | 'todo';
  title: ReactNode;
  detail?: ReactNode;
  /** Stands on a line of its own. */
  sub?: ReactNode;
  /** Stands beside the title. */
  extra?: ReactNode;
  cta?: ReadinessCta;
}
