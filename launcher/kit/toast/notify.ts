import { createEmitter, observable } from '../observable.ts';

/** Duration by kind; longer where the streamer has to act. */
export const QL_TOAST_MS = { error: 8000, warning: 8000, success: 5000, info: 5000 } as const;

interface Options {
  description?: string;
  action?: { label: string; onClick: () => void };
  /** A later toast with the same id replaces this one. */
  id?: string;
}

interface Toast extends Options {
  kind: keyof typeof QL_TOAST_MS;
  title: string;
}

/** Toasts that `AppToaster` hasn't taken yet: its code isn't part of the first screen. */
export const waitingToasts = observable<readonly Toast[]>([]);

/** The ids of toasts that no longer hold. */
export const withdrawnToasts = createEmitter<string>();

const show =
  (kind: Toast['kind']) =>
  (title: string, options?: Options): void =>
    waitingToasts.set([...waitingToasts.get(), { kind, title, ...options }]);

/** Shows a toast. */
export const notify = {
  error: show('error'),
  warning: show('warning'),
  success: show('success'),
  info: show('info'),
  /** Closes the toast with that id, if it shows. */
  withdraw: withdrawnToasts.emit,
};
