/*
 * Keeps the on/off choices of the stream-link pages as stored flags, one per area or page, and
 * gives components each flag as a pair of value and setter. Code outside rendering uses
 * `copyGuideHidden` directly, as `useCopyLink` does with `get()`.
 */
import type { Observable } from '#launcher/kit/observable.ts';
import { useObservable } from '#launcher/kit/observable.ts';
import { storedFlag } from '#launcher/kit/stored.ts';

const guideFlag = (area: string) => storedFlag(`kvr:copyGuide:${area}`, 'hidden');
const testsFlag = (page: string) => storedFlag(`kvr:overlayTests:${page}`, 'on');

export const copyGuideHidden = {
  banner: guideFlag('banner'),
  lucky: guideFlag('lucky'),
  overlays: guideFlag('overlays'),
  mute: guideFlag('mute'),
};
export type GuideArea = keyof typeof copyGuideHidden;

const overlayTests = { wheel: testsFlag('wheel'), cards: testsFlag('cards'), mute: testsFlag('mute') };

/**
 * `flag.set` is handed out on its own, so it has to work without `this`.
 */
const useSwitch = (flag: Observable<boolean>) => [useObservable(flag), flag.set] as const;

/** "Don't show again" of the guide that follows a copied link. */
export const useCopyGuideHidden = (area: GuideArea) => useSwitch(copyGuideHidden[area]);

/** "Also show tests on my overlay". */
export const useOverlayTests = (page: keyof typeof overlayTests) => useSwitch(overlayTests[page]);
