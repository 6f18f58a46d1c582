/*
 * Draws the badges and the coin of the banner's cards as inline SVG. Gradients and clip paths are
 * found by id across the whole page, so the badges that use them put a name from `useNames` before
 * each id, and the definition and its reference must use the same one. The like badge also writes
 * its count into the heart, in a size that follows the length of the text.
 */
import { useId } from 'react';
import { formatLikeCount } from '#shared/banner/banner-counts.ts';
import { heartTextSize } from './card-effects.ts';

/** Names inside a drawing belong to the whole page, so each badge has names of its own. */
const useNames = () => useId().replaceAll(':', '');

/** For a gift without a picture. */
export const GiftBadge = () => (
  <svg className="bv2-obs-follow" viewBox="0 0 96 96" aria-hidden>
    <circle cx="48" cy="48" r="46" fill="#12141c" />
    <g fill="none" strokeWidth="5" strokeLinejoin="round" strokeLinecap="round">
      <path d="M22 44h52v34H22zM18 32h60v14H18z" stroke="#25f4ee" />
      <path
        d="M48 32v46M48 32c-16 0-20-14-11-15 7-1 11 8 11 15 0-7 4-16 11-15 9 1 5 15-11 15"
        stroke="#fe2c55"
      />
    </g>
  </svg>
);

/**
 * The figure's shoulders reach beyond the disc and are cut off by the clip circle. Its radius of
 * 38 ends just under the ring, whose inner edge lies at 40 − 2.5 = 37.5. The small plus disc is
 * drawn last, outside the clip, so it covers the ring.
 */
export function FollowBadge() {
  const name = useNames();
  return (
    <svg className="bv2-obs-follow" viewBox="0 0 96 96" aria-hidden>
      <defs>
        <linearGradient id={`${name}-disc`} x1="0" y1="0" x2="1" y2="1">
          <stop stopColor="#2b3350" />
          <stop offset="1" stopColor="#11141f" />
        </linearGradient>
        <linearGradient id={`${name}-ring`} x1="0" y1="0" x2="1" y2="1">
          <stop stopColor="#25f4ee" />
          <stop offset="1" stopColor="#fe2c55" />
        </linearGradient>
        <clipPath id={`${name}-clip`}>
          <circle cx="46" cy="48" r="38" />
        </clipPath>
      </defs>
      <circle
        cx="46"
        cy="48"
        r="40"
        fill={`url(#${name}-disc)`}
        stroke={`url(#${name}-ring)`}
        strokeWidth="5"
      />
      <g fill="#f8fafc" clipPath={`url(#${name}-clip)`}>
        <circle cx="46" cy="38" r="13.5" />
        <path d="M18 84c0-16 11-26 28-26s28 10 28 26z" />
      </g>
      <circle cx="74" cy="72" r="15" fill="#fe2c55" stroke="#fff" strokeWidth="4" />
      <path d="M74 65v14M67 72h14" stroke="#fff" strokeWidth="4.5" strokeLinecap="round" />
    </svg>
  );
}

/**
 * Made for a viewBox of 100 by 92. The last curve starts at 96,28 and ends at 96 − 46 = 50 and 28
 * + 60 = 88, the point where the path began.
 */
const HEART =
  'M50 88C14 62 4 46 4 28 4 14 15 4 28 4c9 0 17 4 22 11.6C55 8 63 4 72 4c13 0 24 10 24 24 0 18-10 34-46 60z';

export function LikeBadge({ count }: { count: number }) {
  const name = useNames();
  // The formatted text, not the number, decides the size: two characters get 38, three get 31, and
  // longer ones 25.
  const text = formatLikeCount(count);
  return (
    <svg className="bv2-obs-like" viewBox="0 0 100 92" data-count={count} aria-hidden>
      <defs>
        <linearGradient id={`${name}-fill`} x1="0" y1="0" x2="1" y2="1">
          <stop stopColor="#ff7a9c" />
          <stop offset="0.55" stopColor="#fe2c55" />
          <stop offset="1" stopColor="#d10d45" />
        </linearGradient>
      </defs>
      <path d={HEART} fill={`url(#${name}-fill)`} stroke="#fff" strokeWidth="3.5" strokeLinejoin="round" />
      <ellipse cx="27" cy="22" rx="10" ry="6.5" transform="rotate(-28 27 22)" fill="#fff" opacity="0.32" />
      <text x="50" y="45" fontSize={heartTextSize(text)} textAnchor="middle" dominantBaseline="central">
        {text}
      </text>
    </svg>
  );
}

/**
 * Plain colours need no ids, so this can be repeated without names of its own.
 */
export const CoinGlyph = () => (
  <svg viewBox="0 0 20 20" aria-hidden>
    <circle cx="10" cy="10" r="9" fill="#f5b81c" stroke="#fff3c4" strokeWidth="1.4" />
    <circle cx="10" cy="10" r="5.6" fill="none" stroke="#c98a0e" strokeWidth="1.6" />
  </svg>
);
