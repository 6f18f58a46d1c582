const over = (below: object, sent: object) => ({
  ...below,
  ...Object.fromEntries(Object.entries(sent).filter(([, value]) => value !== undefined)),
});

/** A stored record with the changes that were sent: what wasn't sent stays. */
export const changed = <T extends object>(stored: T, sent: Partial<NoInfer<T>>): T => over(stored, sent) as T;

/** A new record, with defaults for what wasn't sent. */
export const completed = <T extends object>(record: Partial<T>, defaults: Partial<T>): T =>
  over(defaults, record) as T;
