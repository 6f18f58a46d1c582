const UNITS = [
  { size: 1e9, letter: 'B' },
  { size: 1e6, letter: 'M' },
  { size: 1e3, letter: 'K' },
];

/** Short enough for a heart, and never more than there are: 1,199 likes are "1.1K". */
export function formatLikeCount(count: number): string {
  const whole = Number.isFinite(count) ? Math.max(0, Math.floor(count)) : 0;
  const unit = UNITS.find(({ size }) => whole >= size);
  if (!unit) return String(whole);
  const tenths = Math.floor(whole / (unit.size / 10));
  return `${tenths < 100 ? tenths / 10 : Math.min(999, Math.floor(tenths / 10))}${unit.letter}`;
}

/** Viewers everywhere read the same banner, so the streamer's language doesn't matter. */
export const formatCoinValue = (value: number): string => Math.max(0, Math.round(value)).toLocaleString('en');
