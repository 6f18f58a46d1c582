const POSTER_GAP = 14;
const RATIO = 4 / 5;
/** The name under a poster, with its gap. */
const CAPTION = 30;
/** For the game's name and its badge. In a low track, posters are cropped instead. */
const MIN_WIDTH = 120;
/** So little of another poster isn't worth shrinking the others for. */
const SLIVER = 0.06;

/** Whole posters across the track's width, as tall as it allows. */
export function fitPosters(track: { width: number; height: number }) {
  const tallest = track.height - CAPTION;
  if (track.width <= 0 || tallest <= 0) return { perPage: 4, width: 160, height: 200, gap: POSTER_GAP };
  const widest = Math.max(MIN_WIDTH, RATIO * tallest);
  const perPage = Math.max(1, Math.ceil((track.width + POSTER_GAP) / (widest + POSTER_GAP) - SLIVER));
  const width = Math.min(widest, (track.width - (perPage - 1) * POSTER_GAP) / perPage);
  const height = Math.min(tallest, width / RATIO);
  return { perPage, width, height, gap: perPage > 1 ? (track.width - perPage * width) / (perPage - 1) : 0 };
}
