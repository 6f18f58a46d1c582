import { timingSafeEqual } from 'node:crypto';

/** Compares secrets without telling by its time how much of them is right. */
export function sameText(one: string, other: string): boolean {
  const [left, right] = [Buffer.from(one), Buffer.from(other)];
  return left.length === right.length && timingSafeEqual(left, right);
}
