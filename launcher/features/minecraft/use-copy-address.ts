import { useCopyStatus } from '#launcher/data/copy-status.ts';
import { MC_SERVER_ADDRESS } from './minecraft-server.ts';

const COPIED_MS = 2000;

/** Copies the address of the server on this PC. */
export function useCopyAddress() {
  const { status, copy } = useCopyStatus(COPIED_MS);
  return { copied: status === 'copied', copy: () => void copy(MC_SERVER_ADDRESS) };
}
