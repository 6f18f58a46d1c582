/** One to four numbers, and whatever follows a hyphen. */
const APP_VERSION_PATTERN = /^\d+(\.\d+){0,3}(-[0-9A-Za-z.-]+)?$/;

const isValidAppVersion = (value: unknown): value is string =>
  typeof value === 'string' && APP_VERSION_PATTERN.test(value);

const numbersOf = (version: string): number[] =>
  (version.split('-')[0] ?? '').split('.').map((part) => Number.parseInt(part, 10) || 0);

/** Below 0 when the first is the older one. Only the numbers count. */
function compareAppVersions(first: string, second: string): number {
  const [a, b] = [numbersOf(first), numbersOf(second)];
  const length = Math.max(a.length, b.length);
  const differences = Array.from({ length }, (_, index) => (a[index] ?? 0) - (b[index] ?? 0));
  return differences.find((difference) => difference !== 0) ?? 0;
}

/** A version that nobody can read keeps nobody out. */
export const isBelowMinVersion = (version: unknown, minimum: unknown): boolean =>
  isValidAppVersion(version) && isValidAppVersion(minimum) && compareAppVersions(version, minimum) < 0;
