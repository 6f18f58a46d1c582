import { createContext, useContext } from 'react';
import type { Translate } from '#shared/text-key.ts';
import { fillParams } from '#shared/text-key.ts';

/** Whoever draws a scene provides the streamer's language. Without it, the source texts are shown. */
export const SceneTextContext = createContext<Translate>(fillParams);

export const useT = (): Translate => useContext(SceneTextContext);
