import type { CSSProperties } from 'react';
import { toast } from 'sonner';

/** Duration by kind; longer where the streamer has to act. */
export const QL_TOAST_MS = { error: 8000, warning: 8000, success: 5000, info: 5000 } as const;

interface Options {
  description?: string;
  action?: { label: string; onClick: () => void };
  /** A later toast with the same id replaces this one. */
  id?: string;
}

const show =
  (kind: keyof typeof QL_TOAST_MS) =>
  (title: string, { description, action, id }: Options = {}) => {
    const duration = QL_TOAST_MS[kind];
    const style = { '--qlt-ms': `${duration}ms` } as CSSProperties;
    // Passed even when undefined: a replaced toast would otherwise keep its old values.
    return toast[kind](title, { id, description, action, duration, style });
  };

/** Shows a toast. */
export const notify = {
  error: show('error'),
  warning: show('warning'),
  success: show('success'),
  info: show('info'),
};
