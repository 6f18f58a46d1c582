import { useObservable } from './observable.ts';
import { storedFlag } from './stored.ts';

const hidden = {
  banner: storedFlag('kvr:copy-guide-hidden:banner'),
  lucky: storedFlag('kvr:copy-guide-hidden:lucky'),
};

/** Whether the streamer has seen enough of the guide that follows a copied browser-source address. */
export const useCopyGuideHidden = (kind: keyof typeof hidden): [boolean, (isHidden: boolean) => void] => [
  useObservable(hidden[kind]),
  hidden[kind].set,
];
