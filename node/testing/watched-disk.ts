/** Calls `afterChange` after each change of the disk, which is when the process may be killed. */
export function watchedDisk() {
  const disk = {
    afterChange() {},
    /** The module with these functions watched. */
    watch<T extends object>(real: T, names: readonly string[]): T {
      const changing = Object.entries(real).filter(([name]) => names.includes(name));
      const wrap =
        (change: (...args: unknown[]) => unknown) =>
        (...args: unknown[]) => {
          const result = change(...args);
          if (result instanceof Promise) return result.finally(() => disk.afterChange());
          disk.afterChange();
          return result;
        };
      return { ...real, ...Object.fromEntries(changing.map(([name, change]) => [name, wrap(change)])) };
    },
  };
  return disk;
}
