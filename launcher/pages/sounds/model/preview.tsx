import type { ReactNode } from 'react';
import { createContext, useContext } from 'react';
import type { PreviewPlayer } from '#launcher/features/pickers/sounds/use-preview-player.ts';
import { usePreviewPlayer } from '#launcher/features/pickers/sounds/use-preview-player.ts';

const PreviewContext = createContext<PreviewPlayer | null>(null);

/** The page's one player. Its position changes several times a second, which only the lists get to hear. */
export const PreviewProvider = ({ children }: { children: ReactNode }) => (
  <PreviewContext value={usePreviewPlayer()}>{children}</PreviewContext>
);

export function usePreview(): PreviewPlayer {
  const player = useContext(PreviewContext);
  if (!player) throw new Error('usePreview must be used inside PreviewProvider');
  return player;
}

export const previewKeys = {
  rule: (id: string) => `pad:${id}`,
  picker: (id: string) => `pick:${id}`,
  library: (id: string) => `lib:${id}`,
  draft: 'draft-sound',
};

export type Position = Pick<PreviewPlayer, 'at' | 'dur'>;

/** Null unless this preview plays, so that the other rows' props stay the same. */
export const positionOf = (player: PreviewPlayer, key: string): Position | null =>
  player.playing === key ? player : null;

export const progressOf = ({ at, dur }: Position): number => (dur ? Math.min(1, at / dur) : 0);
