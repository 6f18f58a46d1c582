/*
 * Turns two kinds of push into toasts while rendering nothing itself. A lucky notice is matched to
 * its game's name, worded by its type and shown as a warning or as information. A line of the live
 * event log is shown only if discardText finds words for it. The feature flag holds back the first
 * kind but not the second.
 */
import { useFeatureFlag } from '#launcher/data/feature-flags.ts';
import { useGames } from '#launcher/data/games.ts';
import { usePush } from '#launcher/data/use-push.ts';
import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { LuckyNotice } from '#shared/lucky/queue-state.ts';
import { textKey } from '#shared/text-key.ts';
import { discardText } from '../activity/entry-words.ts';

/**
 * Keys, not finished texts: they pass through t() only when a notice arrives. The kinds match the
 * notice's own, which luckyNoticeText uses as the index.
 */
const WORDS = {
  wheel: {
    resting: textKey('Verer Edive plays are on hold while harsh events rest'),
    noEvents: textKey('Verer Edive plays are on hold: {game} has no events set up'),
    refused: textKey('Verer Edive is turned off. Viewer plays were cleared.'),
  },
  cards: {
    resting: textKey('Zeriv Odedo plays are on hold while harsh events rest'),
    noEvents: textKey('Zeriv Odedo plays are on hold: {game} has no events set up'),
    refused: textKey('Zeriv Odedo is turned off. Viewer plays were cleared.'),
  },
};

function luckyNoticeText(notice: LuckyNotice, game: string): string {
  switch (notice.type) {
    case 'no_profile':
      return t(WORDS[notice.kind][notice.resting ? 'resting' : 'noEvents'], { game });
    case 'mod_failing':
      return t("Vizar paused: {game} isn't responding", { game });
    case 'refused':
      return t(WORDS[notice.kind].refused);
    case 'manual_dropped':
      return notice.reason === 'game_changed'
        ? t('Your play was skipped: the live game changed')
        : t('Your play was skipped: no events are ready');
  }
}

/** Tells on any page why plays wait, or were dropped. */
export function LuckyNoticeToasts(): null {
  const isOn = useFeatureFlag('lucky.widgets');
  const games = useGames().data;
  usePush('onLuckyNotice', (notice) => {
    if (!isOn) return;
    // Not each notice type carries a gameId, and the id may be absent from the list. Both cases
    // end in "the live game" below.
    const game = 'gameId' in notice ? games.find(({ id }) => id === notice.gameId) : undefined;
    const tone = notice.type === 'mod_failing' || notice.type === 'refused' ? 'warning' : 'info';
    const text = luckyNoticeText(notice, game?.name ?? t('the live game'));
    // A failing game may pause the plays again while the first notice still shows.
    notify[tone](text, { id: text });
  });
  // The activity is cleared as the session ends, and this line with it.
  usePush('onLiveEventLog', ({ label }) => {
    // An empty result means that the line is about something else, so most care belongs in
    // discardText: what it words is shown here.
    const text = discardText(label);
    if (text) notify.info(text);
  });
  return null;
}
