/*
 * Defines the errors for games that can't be launched, modded or written to. Each class passes a
 * fixed code and a finished message to the coded base error, so callers supply at most a game name
 * or a reason. Two helpers hold the sentences that the Xbox and Epic variants share.
 */
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { GAME_WITHOUT_MOD } from '#shared/games/game-status.ts';
import { CodedError } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';

/**
 * `starter` is separate from `from` so that the sentence can avoid a repeated name: Epic passes
 * "there", which gives "start it from there".
 */
const startElsewhere = (game: string, from: string, starter: string) =>
  `${game} is installed through the ${from} — start it from ${starter} and it will connect automatically.`;
/**
 * `store` is the name put before "version of", hence "Game Pass" here where the launch error says
 * "Xbox app".
 */
const protectedCopy = (game: string, store: string) =>
  `The ${store} version of ${game} is protected by anti-cheat and isn't supported yet — use the Steam version to play with mods.`;

export class XboxLaunchUnsupportedError extends CodedError {
  override readonly name = 'XboxLaunchUnsupportedError';
  constructor(gameName: string) {
    super('XBOX_LAUNCH_UNSUPPORTED', startElsewhere(gameName, 'Xbox app', 'the Xbox app'));
  }
}

export class EpicLaunchUnsupportedError extends CodedError {
  override readonly name = 'EpicLaunchUnsupportedError';
  constructor(gameName: string) {
    super('EPIC_LAUNCH_UNSUPPORTED', startElsewhere(gameName, 'Epic Games Launcher', 'there'));
  }
}

export class XboxAntiCheatUnsupportedError extends CodedError {
  override readonly name = 'XboxAntiCheatUnsupportedError';
  constructor(gameName: string) {
    super('XBOX_ANTICHEAT_UNSUPPORTED', protectedCopy(gameName, 'Game Pass'));
  }
}

export class EpicAntiCheatUnsupportedError extends CodedError {
  override readonly name = 'EpicAntiCheatUnsupportedError';
  constructor(gameName: string) {
    super('EPIC_ANTICHEAT_UNSUPPORTED', protectedCopy(gameName, 'Epic Games'));
  }
}

/** Steam would only bring the running game to the front. */
export class GameWithoutModError extends CodedError {
  override readonly name = 'GameWithoutModError';
  constructor(gameName: string) {
    // The text is a shared template, and its `name` parameter must be filled in before it is
    // shown.
    super(GAME_WITHOUT_MOD, fillParams(GAME_FAILURES.runsWithoutMod, { name: gameName }));
  }
}

/**
 * The keys are the permitted reasons: the constructor's type is derived from them, so a new entry
 * becomes a valid argument without further changes.
 */
const NOT_WRITABLE = {
  cancelled: {
    code: 'INSTALL_PATH_WRITE_CANCELLED',
    message: GAME_FAILURES.permissionDeclined,
  },
  failed: {
    code: 'INSTALL_PATH_NOT_WRITABLE',
    message: GAME_FAILURES.folderReadOnly,
  },
};

export class InstallPathNotWritableError extends CodedError {
  override readonly name = 'InstallPathNotWritableError';
  /**
   * The reason stays readable on the error. Without an argument it is "failed", with the code
   * INSTALL_PATH_NOT_WRITABLE.
   */
  constructor(readonly reason: keyof typeof NOT_WRITABLE = 'failed') {
    super(NOT_WRITABLE[reason].code, NOT_WRITABLE[reason].message);
  }
}
