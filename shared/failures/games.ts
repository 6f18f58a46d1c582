import { textKey } from '../text-key.ts';

/** What the main process says when a game, its mod or a command fails. The window translates these lines. */
export const GAME_FAILURES = {
  notFound: textKey('Game {game} not found'),
  listMissing: textKey('Failed to load games list: {reason}'),
  noEngine: textKey('This game has no engine configured'),
  notForLive: textKey('This game is not supported for live connections'),

  goLiveRunning: textKey('A live connection is starting.'),
  switchOvertaken: textKey('The game switch was superseded or the live session ended.'),
  switchNotLoaded: textKey('Could not load the new game configuration.'),
  switchOtherSession: textKey('The live session changed during the game switch.'),
  switchFailed: textKey('Failed to switch game'),

  installNotFound: textKey('Game install not found'),
  copyGone: textKey('Selected game install is no longer detected'),
  steamCopyOnly: textKey(
    'This is the Xbox app or Microsoft Store copy of {game}. Only the Steam version works with Kelvori.',
  ),
  pickFolderWith: textKey('Select the folder containing {program}.'),
  pickFolderOfGame: textKey('Select the folder that has the program of {game} in it, an .exe file.'),
  pickGtaEdition: textKey(
    'Select the GTA V {edition} folder containing {program}. GTA V {other} has its own entry in the game library.',
  ),
  programNotAt: textKey('{program} not found at {path}'),
  programNotIn: textKey('{program} not found in {folder}'),

  isRunning: textKey('The game is currently running. Close it fully, then try again.'),
  loaderBeforeInstall: textKey('Update or repair the game runtime before installing the mod.'),
  loaderBeforeLaunch: textKey('Update or repair the game runtime before launching.'),
  tookTooLong: textKey(
    'This took longer than {count} minutes and was stopped. Check your connection and try again.',
  ),
  closing: textKey('Kelvori is closing.'),
  notRemoved: textKey('Could not remove: {files}. Close the game and try again.'),
  noRecord: textKey("There is no record of this mod's files. Install the mod once more, then remove it."),
  recordDamaged: textKey(
    'The mod install record {file} was damaged. It was saved as {copy} and a fresh record will be used from now on; reinstall or repair the mod so its files are tracked again.',
  ),
  recordUnreadable: textKey(
    "Couldn't read the mod install record {file} ({reason}). Close anything using it and try again.",
  ),

  noModFile: textKey('No mod file URL configured for {game}'),
  downloadNotSigned: textKey("Couldn't reach Kelvori to start the mod download ({reason}). Try again."),
  downloadRefused: textKey('Mod download not authorized for {game}: {reason}'),
  downloadInsecure: textKey('Only HTTPS URLs are allowed for mod downloads'),
  downloadStalled: textKey('The mod download stalled. Check your connection and try again.'),
  downloadInterrupted: textKey('The mod download was interrupted. Check your connection and try again.'),
  downloadCutOff: textKey(
    'The mod download was interrupted ({reason}). Check your connection and try again.',
  ),
  downloadNotReached: textKey(
    "The mod download couldn't connect ({reason}). Check your connection and try again.",
  ),
  archiveUnexpected: textKey('The {label} mod archive contains an unexpected file: {file}'),
  archiveDuplicate: textKey('The {label} mod archive contains a duplicate file: {file}'),
  archiveIncomplete: textKey('The {label} mod archive is missing: {files}'),
  filesVanished: textKey(
    'These files were removed or changed right after they were written, probably by an antivirus: {files}. Allow them there, then install the mod again.',
  ),
  permissionDeclined: textKey(
    'Administrator permission was declined. Accept the Windows prompt to install into this game folder.',
  ),
  folderReadOnly: textKey(
    'This game folder is read-only. Accept the Windows administrator prompt, then try again.',
  ),
  notWritten: textKey("Couldn't write {file}. {reason}"),
  theDownload: textKey('the download'),
  folderInPlace: textKey('A folder of that name is in its place.'),
  fileInUse: textKey('Close the game and everything else that uses its folder, then try again.'),
  diskFull: textKey('The disk is full. Free some space and try again.'),

  runsWithoutMod: textKey('{name} is running without the Kelvori mod. Close it, then launch it here.'),
  noSteamId: textKey("No Steam App ID configured for {game} — can't launch from the app"),
  noProgramNorSteamId: textKey('{program} not found and no Steam App ID to launch via Steam'),
  webGamesOff: textKey('Web games can’t be opened here.'),
  notInstalled: textKey("{game} isn't installed yet."),
  notStarted: textKey("Couldn't start {game}: {reason}"),
  serviceAway: textKey('the service is out of reach.'),
  noGameSession: textKey('the service sent no game session.'),
  badGameSettings: textKey('its game configuration is invalid.'),
  closedEarly: textKey('{game} was closed before it had opened.'),

  otherGameRunning: textKey('Another game is running in place of {game}.'),
  portTaken: textKey('Another program uses port {port}. Close it, and the game connects by itself.'),
  notResponding: textKey('The game isn’t responding. Make sure it is running.'),
  noAddress: textKey('No webhook URL configured for this command.'),
  noAnswer: textKey('No answer within {count} seconds'),
  sessionOver: textKey('The live session that this event belongs to has ended.'),
  unknownCommand: textKey('No action mapping for: {command}'),
  onlyCasualMode: textKey('Shelves and Sorcery commands work only in Casual mode.'),
  modAsleep: textKey("The mod's HTTP bridge is reachable, but its game dispatcher is not running."),
  commandNotTaken: textKey('The mod accepted the command but did not dequeue it in time.'),

  noKeys: textKey('This mapping has no keys to press.'),
  keysOnlyOnWindows: textKey('Keys can only be pressed on Windows.'),
  keysUnavailable: textKey(
    'Keyboard input is unavailable: the native keyboard module could not be loaded. Reinstall Kelvori.',
  ),
  keysToOtherWindow: textKey('Keys go to the focused game window'),
  keysNotPressed: textKey(
    'Windows accepted {done}/{count} key-down events. Check key names and run Kelvori at the same privilege level as the game.',
  ),
  keysNotReleased: textKey(
    'Windows accepted {done}/{count} key-up events; one or more keys may still be held.',
  ),
};

/** The same for the mod loaders, and for games with rules of their own. */
export const LOADER_FAILURES = {
  foreignFile: textKey(
    '{file} already exists and was not installed by Kelvori. Move it out of the game folder (or use Review mod conflict in the app) and try again.',
  ),
  noLoader: textKey("{game} can't be modded from the app yet — there is no supported mod loader for it."),

  sanAndreasOtherCopy: textKey(
    "This folder isn't the Steam copy ({folder}) and has no {program}, so launching through Steam would start a different, unmodded copy. Start the game from its own launcher, or select the folder you play from.",
  ),
  sanAndreasNoLauncher: textKey(
    "Couldn't find {program} in {folder}. Start the game from its own launcher, or select the folder you play from.",
  ),
  sanAndreasIncomplete: textKey(
    'The San Andreas runtime is incomplete. Remove the conflicting loader files or restore them.',
  ),
  chaosModNotLoaded: textKey('ChaosMod V download failed after 3 attempts — {reason}. Try again.'),
  chaosModVanished: textKey(
    'ChaosMod V was removed right after it was written, probably by an antivirus. Allow {file} there, then try again.',
  ),
  gtaRuntimeDuplicate: textKey(
    'The official GTA Runtime archive contains duplicate {file}. Try again later.',
  ),
  gtaRuntimeMissing: textKey('The official GTA Runtime archive is missing {files}. Try again later.'),
  gtaRuntimeIncomplete: textKey(
    'The GTA Runtime update did not install both required files. Close GTA and try again.',
  ),

  ue4ssNotInstalled: textKey('UE4SS is not installed — install the mod loader (dependencies) first.'),
  ue4ssNotLoaded: textKey(
    "Couldn't download the mod loader (UE4SS) — {reason}. Check your connection and try again.",
  ),
  ue4ssMissing: textKey('The UE4SS release is missing {file}. Try again later.'),
  ue4ssVanished: textKey(
    'The mod loader (UE4SS) was removed right after it was written, probably by an antivirus. Allow it there, then try again.',
  ),
  ue4ssForeignSignature: textKey(
    'Refusing to overwrite an existing UE4SS signature: {path} — it was not installed by Kelvori (likely a community signature file). Back it up, delete it from the game folder, then reinstall the mod.',
  ),
  ue4ssSharedFolder: textKey(
    "This game folder is shared with another game's mod ({games}) — clean & repair can't run here.",
  ),
  ue4ssSettings: textKey(
    "Couldn't apply required UE4SS settings ({keys}) — {reason}. This store's build needs them to run, so the mod loader install was stopped. This usually means the UE4SS release changed its settings format — please report it.",
  ),
  ue4ssNoSettings: textKey('this UE4SS release ships no UE4SS-settings.ini'),
  ue4ssNoSuchSetting: textKey('the shipped UE4SS-settings.ini has no such key'),

  zombiesStoreCopy: textKey(
    'This is the Xbox app or Microsoft Store copy of Black Ops III. Only the Steam version works with Kelvori, so install it from Steam and pick that folder.',
  ),
  zombiesOtherFolder: textKey(
    "This folder isn't Call of Duty: Black Ops III ({program} wasn't found). Pick the game's folder in your Steam library, usually steamapps\\common\\Call of Duty Black Ops III.",
  ),
  zombiesNoFolder: textKey('The selected Black Ops III game folder does not exist.'),
  zombiesLinkedFolder: textKey(
    'The selected Black Ops III game folder must be a normal directory, not a link or file.',
  ),
  zombiesCloseFirst: textKey('Close Call of Duty: Black Ops III before installing or removing this mod.'),
  zombiesMaybeOpen: textKey(
    'Kelvori could not verify that Black Ops III is closed. Close the game and try again.',
  ),
  zombiesForeignFolder: textKey(
    'The BO3 mod folder already exists and is not owned by Kelvori: {folder}. Move or remove it before installing.',
  ),
  zombiesForeignFile: textKey(
    "{path} isn't part of the Kelvori mod, whose folder is replaced as a whole. Move it somewhere else, then try again.",
  ),
  zombiesNotVerified: textKey(
    'The BO3 mod files could not all be verified after installation; no changes were kept.',
  ),
  zombiesOnlyOnWindows: textKey('Call of Duty Zombies launch is currently supported on Windows only.'),
  zombiesNoSteam: textKey('Steam could not be located.'),
  zombiesInstallFirst: textKey('Install Call of Duty: Black Ops III Zombies through Kelvori first.'),
  zombiesClosed: textKey('Call of Duty: Black Ops III is not running.'),
  zombiesNoLog: textKey('BO3 is running, but the Zombies mod log is not ready.'),
  zombiesLoading: textKey(
    'BO3 is running, but the Kelvori Zombies mod has not reported ready for this session.',
  ),
  zombiesAsAdministrator: textKey(
    "Restart Steam and BO3 without administrator rights, or events won't reach the game.",
  ),
  zombiesWithoutMod: textKey('BO3 was started without the Kelvori Zombies mod.'),
  zombiesQueueFull: textKey('The Black Ops III event queue is full ({count} pending events).'),
  // These are said by the scripts in `resources/`.
  zombiesModMissing: textKey('The Kelvori mod is not installed in this copy of Black Ops III.'),
  zombiesNotRunning: textKey('Black Ops III is not running.'),
  zombiesNoWindow: textKey('Black Ops III does not currently have an interactive game window.'),
};
