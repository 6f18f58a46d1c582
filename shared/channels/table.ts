/*
 * Merges the row objects of the separate areas into one table and computes the types of both ends
 * from it. The interface's methods are keyed by each row's method name, the handlers by the row's
 * constant, and pushes are picked out into types of their own. A changed row therefore changes
 * caller and handler types together. New row objects must be spread in here to take part.
 * Constants must differ between them, since a later spread replaces an equal key before the check
 * for duplicates sees it.
 */
import { accountRows } from './account.ts';
import { appRows } from './app.ts';
import { audioRows } from './audio.ts';
import { autoUpdateRows } from './auto-update.ts';
import { bannerOverlayRows } from './banner-overlay.ts';
import { bugReportRows } from './bug-report.ts';
import { classicOverlayRows } from './classic-overlays.ts';
import { connectionRows } from './connection.ts';
import { contentRows } from './content.ts';
import { gameLinkRows } from './game-links.ts';
import { gameSetupRows } from './game-setup.ts';
import { gameRows } from './games.ts';
import { giftRows } from './gifts.ts';
import { hostedGameRows } from './hosted-games.ts';
import { jumpscareRows } from './jumpscares.ts';
import { keyboardRows } from './keyboard.ts';
import { legalRows } from './legal.ts';
import { libraryRows } from './library.ts';
import { liveRows } from './live.ts';
import { logRows } from './log.ts';
import { luckyRows } from './lucky.ts';
import { mediaRows } from './media.ts';
import { minecraftRows } from './minecraft.ts';
import { modDiagnosticsRows } from './mod-diagnostics.ts';
import { modRows } from './mods.ts';
import { muteWheelRows } from './mute-wheel.ts';
import type { ChannelRows, NoticeRow, PushRow, Received, RequestRow, Sent } from './row.ts';
import { scareWindowRows } from './scare-window.ts';
import { settingsRows } from './settings.ts';
import { soundOverlapRows } from './sound-overlap.ts';
import { soundboardRows } from './soundboard.ts';
import { streamOverlayRows } from './stream-overlays.ts';
import { ticketRows } from './tickets.ts';
import { triggerMappingRows } from './trigger-mappings.ts';
import { ttsRows } from './tts.ts';
import { twitchAccountRows } from './twitch-account.ts';
import { webhookMappingRows } from './webhook-mappings.ts';
import { webhookWatchRows } from './webhook-watch.ts';

/** A row whose channel or method another row has already is refused here, by the compiler. */
type Unique<R extends ChannelRows> = {
  /**
   * Each name is compared with the union of the names of all other rows. If two rows had
   * 'tts:play', both would be mapped to an object type with the member 'this channel stands
   * twice', which a row lacks, so the error shows that text.
   */
  [K in keyof R]: R[K]['name'] extends R[Exclude<keyof R, K>]['name']
    ? { 'this channel stands twice': R[K]['name'] }
    : R[K]['method'] extends R[Exclude<keyof R, K>]['method']
      ? { 'this method stands twice': R[K]['method'] }
      : R[K];
};
/**
 * Returns its argument unchanged; the work is in the parameter's type. R is inferred from the
 * rows, then checked against Unique<R>, and returning R keeps the literal names that the types
 * below depend on.
 */
const table = <R extends ChannelRows>(rows: R & Unique<R>): R => rows;

/** Every way between the interface and the main process. */
export const IpcChannels = table({
  ...accountRows,
  ...appRows,
  ...audioRows,
  ...autoUpdateRows,
  ...bannerOverlayRows,
  ...bugReportRows,
  ...classicOverlayRows,
  ...connectionRows,
  ...contentRows,
  ...gameLinkRows,
  ...gameRows,
  ...gameSetupRows,
  ...giftRows,
  ...hostedGameRows,
  ...jumpscareRows,
  ...keyboardRows,
  ...legalRows,
  ...libraryRows,
  ...liveRows,
  ...logRows,
  ...luckyRows,
  ...mediaRows,
  ...minecraftRows,
  ...modDiagnosticsRows,
  ...modRows,
  ...muteWheelRows,
  ...scareWindowRows,
  ...settingsRows,
  ...soundOverlapRows,
  ...soundboardRows,
  ...streamOverlayRows,
  ...ticketRows,
  ...triggerMappingRows,
  ...ttsRows,
  ...twitchAccountRows,
  ...webhookMappingRows,
  ...webhookWatchRows,
});

type Table = typeof IpcChannels;
/**
 * The union of the row types, over which Api is mapped. A row whose method is null gets the key
 * never there, and so no method in the interface.
 */
type Rows = Table[keyof Table];
/**
 * A request gives a promise, a notice gives nothing to wait for, and a push becomes a method that
 * takes a listener and returns a function.
 */
type MethodOf<R> =
  R extends RequestRow<string, string, infer A, infer T>
    ? (...args: Sent<A>) => Promise<T>
    : R extends NoticeRow<string, string, infer A>
      ? (...args: Sent<A>) => void
      : R extends PushRow<string, string, infer T>
        ? (listener: (payload: T) => void) => () => void
        : never;

/** The object through which the interface reaches the main process: one method for each row. */
export type Api = { [R in Rows as NonNullable<R['method']>]: MethodOf<R> };

/** What answers the requests and notices of some rows: one function for each constant. */
export type HandlersOf<R extends ChannelRows> = {
  /**
   * Pushes are left out, as nothing answers them. A row with a null method still needs a handler,
   * which is why null is admitted in this pattern.
   */
  [K in keyof R as R[K] extends PushRow<string, string, unknown> ? never : K]: R[K] extends RequestRow<
    string,
    string | null,
    infer A,
    infer T
  >
    ? (...args: Received<A>) => Promise<T> | T
    : R[K] extends NoticeRow<string, string, infer A>
      ? (...args: Received<A>) => void
      : never;
};

type Pushes = {
  /**
   * The keys are constants, so a sender names 'TTS_PLAY' and not 'tts:play'.
   */
  [K in keyof Table as Table[K] extends PushRow<string, string, unknown> ? K : never]: Table[K];
};
export type PushName = keyof Pushes;
/**
 * For 'TTS_STOP' this is undefined, and the sender still has to pass it as the second argument.
 */
export type PayloadOf<K extends PushName> = Pushes[K] extends PushRow<string, string, infer T> ? T : never;
/** Sends a push to the windows that its row names. */
export type Push = <K extends PushName>(channel: K, payload: PayloadOf<K>) => void;
