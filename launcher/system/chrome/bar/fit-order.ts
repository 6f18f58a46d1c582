/** The steps by which a narrow bar gives up room, in order. Their numbers are names; the style sheets know them. */
export const FIT_ORDER = [1, 2, 3, 4, 5, 6, 7, 15, 8, 18, 17, 9, 10, 11, 13, 16, 12, 14, 19, 22] as const;

/** 20: the update chip is only its ring. 21: it is gone, and the account button wears the ring. */
export type ChipFit = 0 | 20 | 21;

export interface Fit {
  /** How many of the steps apply. */
  level: number;
  chip: ChipFit;
}

export const fitClasses = ({ level, chip }: Fit): string[] =>
  [...FIT_ORDER.slice(0, level), ...(chip ? [20] : []), ...(chip === 21 ? [21] : [])].map(
    (step) => `qlc-c${step}`,
  );
