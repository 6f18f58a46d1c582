interface Pictures {
  iconUrl?: string | null;
  posterUrl?: string | null;
  bannerUrl?: string | null;
}

/** The picture for a square place, or whatever comes closest. */
export const squareArt = ({ iconUrl, posterUrl, bannerUrl }: Pictures) => iconUrl || posterUrl || bannerUrl;
/** The picture for a tall place, or whatever comes closest. */
export const posterArt = ({ iconUrl, posterUrl, bannerUrl }: Pictures) => posterUrl || bannerUrl || iconUrl;

/** What stands where a picture is missing. */
export const initial = (name: string): string => [...name.trim()][0]?.toUpperCase() ?? '?';
