/*
 * Draws the two pictures of the page error panel as inline SVG: a page torn in two, and a cloud
 * with a stroke through it. Both share a viewBox of 150 by 116, the glow behind them and the line
 * style of the cut. Colours come from CSS variables, so the pictures follow the theme around them.
 * They are hidden from screen readers, and the meaning has to be in the text beside them.
 */
import { useId } from 'react';
import styles from './page-error.module.css';

/**
 * An open zigzag from (75, 12) down to (71, 104). It serves twice: as the visible edge of each
 * half and, closed around the left or the right side, as the clip shape, so edge and clip always
 * agree.
 */
const CRACK = 'M75 12 L70 34 L79 48 L69 66 L77 82 L71 104';

/** The two halves lie apart, and the page behind shows between them. */
export function CrackedPageArt() {
  // Clip ids are global to the document. A unique prefix keeps two of these pictures from using
  // each other's shapes.
  const id = useId();
  // The whole page is drawn once and used in both halves, each clipped to its side. It holds no
  // ids of its own, so the repetition causes no clash.
  const page = (
    <>
      <rect x="37" y="16" width="76" height="84" rx="9" fill="var(--lift)" />
      <path d="M37 31h76" stroke="var(--line-2)" />
      <path d="M45.5 23.5h.01M51.5 23.5h.01M57.5 23.5h.01" {...DOTS} />
      <rect x="45" y="39" width="60" height="20" rx="5" fill="var(--accent)" opacity="0.85" />
      <path
        d="M47 68h54M47 76h40"
        stroke="var(--ink-3)"
        strokeWidth="3.5"
        strokeLinecap="round"
        opacity="0.6"
      />
      <rect x="45" y="84" width="26" height="8" rx="4" fill="var(--accent-hi)" />
    </>
  );
  // The clip shapes reach from x 20 to 130 and from y 12 to 104, which encloses the page at 37 to
  // 113 and 16 to 100, so only the crack cuts into it. The clip sits inside the group that is
  // moved and turned, and therefore travels with its half.
  return (
    <svg className={styles.art} viewBox="0 0 150 116" aria-hidden="true">
      <Glow />
      <clipPath id={`${id}left`}>
        <path d={`${CRACK} H20 V12 Z`} />
      </clipPath>
      <clipPath id={`${id}right`}>
        <path d={`${CRACK} H130 V12 Z`} />
      </clipPath>
      <rect x="39" y="17" width="76" height="84" rx="9" fill="var(--raised)" transform="rotate(9 75 58)" />
      <g transform="rotate(-4 75 58) translate(-3 0)">
        <g clipPath={`url(#${id}left)`}>{page}</g>
        <path d={CRACK} {...CUT} strokeWidth="1.5" />
      </g>
      <g transform="translate(6 1) rotate(7 75 58)">
        <g clipPath={`url(#${id}right)`}>{page}</g>
        <path d={CRACK} {...CUT} strokeWidth="1.5" />
      </g>
    </svg>
  );
}

/** The way to the service is cut. */
export const CutCloudArt = () => (
  <svg className={styles.art} viewBox="0 0 150 116" aria-hidden="true">
    <Glow />
    <g transform="translate(75 58) scale(1.22) translate(-75 -58)">
      <path
        d="M52 84a17 17 0 0 1-2.5-33.8 25 25 0 0 1 48.3 4A15 15 0 0 1 96.5 84z"
        fill="var(--lift)"
        stroke="var(--line-3)"
      />
      <path
        d="M80 38a17 17 0 0 1 10.5 11"
        fill="none"
        stroke="var(--ink-3)"
        strokeWidth="2.5"
        strokeLinecap="round"
      />
    </g>
    <path d="M38 22l74 74" stroke="var(--panel)" strokeWidth="11" strokeLinecap="round" />
    <path d="M38 22l74 74" {...CUT} strokeWidth="4" />
  </svg>
);

/**
 * Leaves out the stroke width, which each use sets: 1.5 along the crack and 4 across the cloud.
 * The components above read this constant only when they render, after the module has been
 * evaluated.
 */
const CUT = {
  fill: 'none',
  stroke: 'var(--accent-hi)',
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
} as const;
/**
 * The dots are lines of length 0.01, and the round caps turn each into a dot 3 units wide.
 */
const DOTS = { stroke: 'var(--ink-3)', strokeWidth: 3, strokeLinecap: 'round' } as const;

function Glow() {
  // Keeps the gradient of one picture apart from that of another in the same document.
  const id = useId();
  return (
    <>
      <radialGradient id={id}>
        <stop stopColor="var(--accent)" stopOpacity="0.22" />
        <stop offset="1" stopColor="var(--accent)" stopOpacity="0" />
      </radialGradient>
      <ellipse cx="75" cy="58" rx="75" ry="58" fill={`url(#${id})`} />
    </>
  );
}
