import { readStored, writeStored } from '#launcher/kit/stored.ts';

const SELECTED_KEY = 'kvr:overlays:selected';

export const readSelectedOverlay = (): string | null => readStored(SELECTED_KEY);

export const storeSelectedOverlay = (id: string): void => writeStored(SELECTED_KEY, id);
