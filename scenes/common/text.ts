import { createContext, useContext } from 'react';
import type { Params, Translatable } from '#shared/text-key.ts';
import { fillParams } from '#shared/text-key.ts';

export type Translate = <K extends string>(key: Translatable<K>, params?: Params) => string;

/** The window provides its own lookup; a stream page shows the source texts. */
export const SceneTextContext = createContext<Translate>(fillParams);

export const useT = (): Translate => useContext(SceneTextContext);
