import type { CSSProperties } from 'react';
import { toast } from 'sonner';

/** How long each kind stays. Longer where there is something to do about it. */
export const QL_TOAST_MS = { error: 8000, warning: 8000, success: 5000, info: 5000 } as const;

interface Options {
  description?: string;
  action?: { label: string; onClick: () => void };
  /** A later toast with the same id takes the place of this one. */
  id?: string;
}

const show =
  (kind: keyof typeof QL_TOAST_MS) =>
  (title: string, { description, action, id }: Options = {}) => {
    const duration = QL_TOAST_MS[kind];
    const style = { '--qlt-ms': `${duration}ms` } as CSSProperties;
    // Given also when empty: a toast that is replaced would leave them behind.
    return toast[kind](title, { id, description, action, duration, style });
  };

/** Says how something went, in the corner of the window. */
export const notify = {
  error: show('error'),
  warning: show('warning'),
  success: show('success'),
  info: show('info'),
};
