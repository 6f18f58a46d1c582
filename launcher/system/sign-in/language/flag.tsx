import type { ReactNode } from 'react';
import type { Locale } from '#launcher/kit/text.ts';
import styles from './language-picker.module.css';

/** Bands of equal colour, each as wide as its share. */
const bands = (direction: 'across' | 'down', ...colours: [colour: string, share: number][]) => {
  const total = colours.reduce((sum, [, share]) => sum + share, 0);
  let at = 0;
  return colours.map(([colour, share]) => {
    const [start, size] = [at / total, share / total];
    at += share;
    const box =
      direction === 'across'
        ? { x: start * 24, width: size * 24, height: 16 }
        : { y: start * 16, width: 24, height: size * 16 };
    return <rect key={start} {...box} fill={colour} />;
  });
};

const UNITED_KINGDOM = (
  <>
    <path fill="#012169" d="M0 0h24v16H0z" />
    <path stroke="#fff" strokeWidth="3.2" d="M0 0l24 16M24 0L0 16" />
    <path stroke="#c8102e" strokeWidth="1.2" d="M0 0l24 16M24 0L0 16" />
    <path stroke="#fff" strokeWidth="5.2" d="M12 0v16M0 8h24" />
    <path stroke="#c8102e" strokeWidth="3" d="M12 0v16M0 8h24" />
  </>
);
const PORTUGAL = (
  <>
    {bands('across', ['#046a38', 2], ['#da291c', 3])}
    <circle cx="9.6" cy="8" r="3.1" fill="#ffe900" />
  </>
);
const JAPAN = (
  <>
    <path fill="#fff" d="M0 0h24v16H0z" />
    <circle cx="12" cy="8" r="4.8" fill="#bc002d" />
  </>
);
const SOUTH_KOREA = (
  <>
    <path fill="#fff" d="M0 0h24v16H0z" />
    <g transform="rotate(-33.7 12 8)">
      <circle cx="12" cy="8" r="4" fill="#0047a0" />
      <path fill="#cd2e3a" d="M8 8a4 4 0 0 1 8 0 2 2 0 0 1-4 0 2 2 0 0 0-4 0z" />
    </g>
    <path
      stroke="#1a1a1a"
      strokeWidth="0.8"
      d="M3.2 4.6l2-3M4.4 5.4l2-3M17.6 13.6l2-3M18.8 14.4l2-3M3.2 11.4l2 3M4.4 10.6l2 3M17.6 2.4l2 3M18.8 1.6l2 3"
    />
  </>
);

/** Simple enough to be told apart at this size. */
const LOCALE_FLAGS: Readonly<Record<Locale, ReactNode>> = {
  en: UNITED_KINGDOM,
  fr: bands('across', ['#0055a4', 1], ['#fff', 1], ['#ef4135', 1]),
  es: bands('down', ['#aa151b', 1], ['#f1bf00', 2], ['#aa151b', 1]),
  de: bands('down', ['#1a1a1a', 1], ['#dd0000', 1], ['#ffce00', 1]),
  pt: PORTUGAL,
  it: bands('across', ['#008c45', 1], ['#f4f5f0', 1], ['#cd212a', 1]),
  ro: bands('across', ['#002b7f', 1], ['#fcd116', 1], ['#ce1126', 1]),
  ja: JAPAN,
  ko: SOUTH_KOREA,
};

export const Flag = ({ code }: { code: Locale }) => (
  <span className={styles.flag} aria-hidden>
    <svg viewBox="0 0 24 16" focusable="false" aria-hidden="true">
      {LOCALE_FLAGS[code]}
    </svg>
  </span>
);
