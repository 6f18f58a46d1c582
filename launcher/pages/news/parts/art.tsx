/*
 * Draws the pictures of the news page and picks a substitute where one is missing. ArtBox fills a
 * box with a game's banner, poster or name, or without a game with a post's picture or a fan of
 * posters. GameIcon and ItemIcon do the same at icon size, ending in the game's initials on a
 * tile. Pictures that fail to load are taken out, so the box behind them remains.
 */
import type { CSSProperties, ImgHTMLAttributes } from 'react';
import { useState } from 'react';
import { Art, retryImageOnce } from '#launcher/kit/art/art.tsx';
import { BlurredArt } from '#launcher/kit/art/blurred-art.tsx';
import { useMeasuredArt } from '#launcher/kit/art/use-measured-art.ts';
import { QsMark } from '#launcher/kit/icons/product-mark.tsx';
import { cx } from '#shared/cx.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { NewsFeedItem } from '../feed/feed.ts';
import { initials, nameHue } from '../feed/names.ts';
import { mark } from '../fit/marks.ts';
import styles from './art.module.css';
import { useNewsEnv } from './env.ts';
import { NIcon } from './icons.ts';

/**
 * The ratio is 2.56, so anything from 2.48 to 2.64 counts as a house banner. A 1920 by 1080
 * picture has about 1.78 and is centred.
 */
const HOUSE_RATIO = 1536 / 600;
const HOUSE_TOLERANCE = 0.08;

/**
 * The cast is needed because CSSProperties has no custom properties. The hue comes from the name
 * alone, so a game has the same one in its box and on its tile.
 */
const hueOf = ({ name }: CatalogGame) => ({ '--hue': nameHue(name) }) as CSSProperties;

/** Retries once, and then leaves its place empty. */
function Img({ src, ...image }: ImgHTMLAttributes<HTMLImageElement> & { src: string }) {
  // Keeps the address that failed instead of a flag, so a new src is tried without a reset. The
  // img is keyed by src too, so the retry mark on the old element doesn't carry over to the new
  // picture.
  const [failed, setFailed] = useState<string | null>(null);
  if (failed === src) return null;
  return (
    <img
      key={src}
      src={src}
      alt=""
      draggable={false}
      onError={({ currentTarget }) =>
        currentTarget.dataset.cbRetried ? setFailed(src) : retryImageOnce(currentTarget)
      }
      {...image}
    />
  );
}

/** House banners carry their wordmark at the left; any other is centred. */
function BannerArt({ src }: { src: string }) {
  // A plain flag is enough here, since GameArt keys this component by its address and a new banner
  // starts with fresh state.
  const [hasFailed, setFailed] = useState(false);
  const { measured, frame } = useMeasuredArt(() => setFailed(true));
  if (hasFailed) return null;
  // Until the picture is measured the house ratio stands in, the difference is 0 and the banner
  // isn't centred.
  const isCentred = Math.abs((measured ?? HOUSE_RATIO) - HOUSE_RATIO) > HOUSE_TOLERANCE;
  return (
    <>
      <BlurredArt src={src} />
      <img
        {...frame}
        src={src}
        alt=""
        draggable={false}
        className={cx(styles.banner, isCentred && styles.centred)}
      />
    </>
  );
}

function GameArt({ game }: { game: CatalogGame }) {
  if (game.bannerUrl) return <BannerArt key={game.bannerUrl} src={game.bannerUrl} />;
  if (!game.posterUrl) return <b className={styles.wordmark}>{game.name}</b>;
  return (
    <>
      <BlurredArt src={game.posterUrl} />
      <Img src={game.posterUrl} className={styles.poster} />
    </>
  );
}

export function Fan({ count, className }: { count: number; className?: string }) {
  // With fewer posters than count, the fan is just smaller. The addresses are also the keys, so
  // they must be distinct.
  const posters = useNewsEnv().posters.slice(0, count);
  return (
    <span className={cx(styles.fan, className)} aria-hidden>
      {posters.map((src) => (
        <Img key={src} src={src} />
      ))}
    </span>
  );
}

interface ArtBoxProps {
  game?: CatalogGame | null;
  /** Without a game: a post's own picture, or else a fan of `posters` posters. */
  imageUrl?: string;
  /**
   * Has an effect only when there is neither a game nor an imageUrl.
   */
  posters: number;
  className?: string;
}

/** Fills a box of any shape; its place gives it the size. */
export const ArtBox = ({ game, imageUrl, posters, className }: ArtBoxProps) => (
  <span
    className={cx(styles.box, game ? styles.tinted : styles.house, className)}
    style={game ? hueOf(game) : undefined}
    aria-hidden
    {...mark('art')}
  >
    {game && <GameArt game={game} />}
    {!game &&
      (imageUrl ? <Img src={imageUrl} className={styles.picture} data-picture /> : <Fan count={posters} />)}
  </span>
);

/** Its place may set `--icon-size`. Without a game it is the application's mark. */
export function GameIcon({ game }: { game: CatalogGame | null }) {
  if (!game) return <QsMark className={styles.icon} />;
  // The icon is preferred, then the poster; with neither, the initials stand on a tile tinted by
  // the name's hue.
  const src = game.iconUrl ?? game.posterUrl;
  if (src) return <Art src={src} name={game.name} className={styles.icon} />;
  return (
    <span className={cx(styles.icon, styles.tile, styles.tinted)} style={hueOf(game)} aria-hidden>
      {initials(game.name)}
    </span>
  );
}

/**
 * A release without a game gets the application's mark from GameIcon, and a post gets the
 * megaphone.
 */
export const ItemIcon = ({ item }: { item: NewsFeedItem }) =>
  item.kind === 'release' ? (
    <GameIcon game={item.game} />
  ) : (
    <span className={cx(styles.icon, styles.tile)}>
      <NIcon name="mega" />
    </span>
  );
