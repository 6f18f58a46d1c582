import { TikTokGlyph } from '../art/glyphs.tsx';
import { PlatformGlyph } from './platform-glyph.tsx';
import styles from './platform-mark.module.css';

/** A live platform's logo on a tile in its colour. */
export const PlatformMark = ({ platform, large }: { platform: string; large?: boolean }) => (
  <span className={styles.mark} data-platform={platform} data-large={large || undefined} aria-hidden>
    {['youtube', 'twitch', 'kick'].includes(platform) ? (
      <PlatformGlyph platform={platform} size={large ? 23 : 19} />
    ) : (
      <TikTokGlyph />
    )}
  </span>
);
