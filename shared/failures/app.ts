import { textKey } from '../text-key.ts';

/** What the main process says when anything else than a game fails. The window translates these lines. */
export const APP_FAILURES = {
  incompleteAnswer: textKey('Server error: the answer was incomplete.'),
  serverError: textKey('Server error: {status}'),
  unknown: textKey('Unknown error'),
  otherAccount: textKey('Another account has signed in.'),
  noAccess: textKey('This window has no access to that.'),

  cacheNotCleared: textKey('Failed to clear cache'),
  notCopied: textKey('Failed to copy'),
  insecureLink: textKey('Only HTTPS URLs are allowed'),
  linkNotOpened: textKey("Couldn't open the link."),
  noRobloxCode: textKey('Server did not return a Roblox link code.'),
  muteWheelOff: textKey("The Mute Wheel isn't running."),

  noUpdate: textKey('No update is ready to be installed.'),
  updateGone: textKey('The update has to be downloaded again.'),

  downloadInterrupted: textKey('The download was interrupted. Check your connection and try again.'),
  downloadStalled: textKey('The download stalled. Check your connection and try again.'),
  downloadAltered: textKey('The download is not the file that was expected'),
  downloadSize: textKey('The download has {found} bytes instead of {expected}'),
  archiveUnreadable: textKey("The archive can't be read: {reason}"),
  archiveDamaged: textKey('The archive is damaged: {file} has changed'),

  fileUnreadable: textKey('The file can no longer be read.'),
  fileTooLarge: textKey('File must be under {count} MB.'),
  noSoundFile: textKey('Use an MP3, WAV, OGG or WebM file.'),
  noMoreImages: textKey('No more images can be added.'),
  imageGone: textKey('That image is no longer available.'),
  uploadFailed: textKey('Upload failed.'),
  deleteFailed: textKey('Delete failed.'),

  speechFailed: textKey('TTS generation failed'),
  speechOff: textKey('TTS not configured'),
  nothingToSay: textKey('Empty text'),
};
