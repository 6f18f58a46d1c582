import alertCss from './follower-alert.css?inline';
import giftSpotCss from './gift-spot.css?inline';
import lastViewerCss from './last-viewer.css?inline';
import leaderCardCss from './leader-card.css?inline';
import leaderListCss from './leader-list.css?inline';
import LIKE_GOAL_CSS from './like-goal.css?inline';
import partsCss from './parts.css?inline';
import statesCss from './states.css?inline';

/** The order decides: designs override parts, and states override designs. */
const KINDS_CSS = [
  partsCss,
  alertCss,
  leaderCardCss,
  leaderListCss,
  giftSpotCss,
  lastViewerCss,
  statesCss,
].join('');
const STREAM_OVERLAY_CSS = LIKE_GOAL_CSS + KINDS_CSS;

/** Render it once on a page that shows overlays. It ignores reduced motion: that is the streamer's wish, not the viewers'. */
export const StreamOverlayStyles = () => <style>{STREAM_OVERLAY_CSS}</style>;
