import type { ReactNode } from 'react';
import { SceneTextContext } from '#scenes/common/text.ts';
import { useT } from './text.ts';

/** Scenes inside it speak the streamer's language. */
export const SceneText = ({ children }: { children: ReactNode }) => (
  <SceneTextContext value={useT()}>{children}</SceneTextContext>
);
