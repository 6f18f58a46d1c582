interface Pictures {
  iconUrl?: string | null;
  posterUrl?: string | null;
  bannerUrl?: string | null;
}

/** The best available picture for a square slot. */
export const squareArt = ({ iconUrl, posterUrl, bannerUrl }: Pictures) => iconUrl || posterUrl || bannerUrl;
/** The best available picture for a tall slot. */
export const posterArt = ({ iconUrl, posterUrl, bannerUrl }: Pictures) => posterUrl || bannerUrl || iconUrl;

/** The best available picture for a wide slot. */
export const wideArt = (game: Pictures | null | undefined) => game?.bannerUrl || game?.posterUrl;
