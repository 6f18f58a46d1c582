import { textKey } from '../text-key.ts';

/** The main process reports a conflict with these words, and the window translates them. */
export const CONFLICT_TEXTS = {
  foreignLoader: {
    title: textKey('Another mod loader is installed'),
    detail: textKey(
      "{file} next to the game was not installed by Kelvori. It is probably another mod's loader, so it will not be overwritten.",
    ),
    recoveryNotice: textKey('The other loader will be moved to a backup folder inside the game directory.'),
  },
  multipleAsiLoaders: {
    title: textKey('Multiple GTA ASI loaders detected'),
    detail: textKey(
      '{loader} and dsound.dll can both load the same ASI plugins. Keeping two loaders active can duplicate or suppress mod scripts.',
    ),
  },
  incompatibleChaosMod: {
    title: textKey('Incompatible ChaosMod V detected'),
    detail: textKey(
      'This game integration targets ChaosMod V {version}, but a different ChaosMod.asi build is installed.',
    ),
    recoveryNotice: textKey(
      'The previous ChaosMod settings will be backed up. The supported version will start with its default settings.',
    ),
  },
};
