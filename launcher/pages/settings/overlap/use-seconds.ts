import { useNumberFormat } from '#launcher/kit/format.ts';

/** Writes milliseconds as seconds, with at most one decimal. */
export function useSeconds(): (ms: number) => string {
  const format = useNumberFormat();
  return (ms) => format(Math.round(ms / 100) / 10);
}
