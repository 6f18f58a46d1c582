/*
 * Names and describes the wheel and card designs for the settings. The texts are only marked with
 * `textKey` here, since a module constant has no translator at hand; whoever shows them must
 * translate them.
 */
import { textKey } from '#shared/text-key.ts';

/**
 * The keys are the design ids, the same eight that the thumbnails draw, so a new or renamed design
 * needs its entry here as well.
 */
export const DESIGN_LABELS = {
  classic: { name: textKey('Classic wheel'), hint: textKey('A round wheel with slices sized by chance.') },
  reel: { name: textKey('Event reel'), hint: textKey('A strip of event tiles slides under a marker.') },
  carousel: {
    name: textKey('Vertical reel'),
    hint: textKey('Event rows scroll from the top of the screen to the bottom and stop in the window.'),
  },
  orbit: {
    name: textKey('Orbit'),
    hint: textKey(
      'Up to 12 events sit in a ring. A light circles them and stops; the result shows in the middle. A wheel with more events spins as a Classic wheel.',
    ),
  },
  spotlight: {
    name: textKey('Spotlight'),
    hint: textKey('Cards are dealt, a frame glides between them and settles.'),
  },
  topcard: {
    name: textKey('Top Card'),
    hint: textKey('The top card slides off the pile and flips. The quickest.'),
  },
  fan: {
    name: textKey('Fan'),
    hint: textKey('A hand of face-down cards. A marker swings across, one card rises and flips.'),
  },
  tiles: {
    name: textKey('Mystery tiles'),
    hint: textKey('Face-down tiles swap places, one flips, then the rest turn over.'),
  },
};
