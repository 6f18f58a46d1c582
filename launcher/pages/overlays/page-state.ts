import { readStored, writeStored } from '#launcher/kit/stored.ts';

const SELECTED_KEY = 'kvr:overlays:selected';

export const readSelectedOverlay = (): string | null => readStored(SELECTED_KEY);

export const storeSelectedOverlay = (id: string): void => writeStored(SELECTED_KEY, id);

const WORST_FIRST = ['error', 'saving', 'saved'] as const;
export type SaveStatus = (typeof WORST_FIRST)[number] | 'idle';

export const combineStatus = (...statuses: SaveStatus[]): SaveStatus =>
  WORST_FIRST.find((status) => statuses.includes(status)) ?? 'idle';
