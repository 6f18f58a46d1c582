/*
 * Lists the ways to get help: the Discord community, a private ticket, a bug report and the quick
 * fixes. Each door is one button that carries a long and a short description, and the actions come
 * from the page, the bug report bridge or the Discord link helpers. The open state of the bug
 * sheet and of the ticket form is passed back to the doors for assistive technology.
 */
import type { ComponentProps } from 'react';
import { useGames } from '#launcher/data/games.ts';
import { bugReportBridge, useBugReportBridge } from '#launcher/features/support/bug-report-bridge.ts';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import type { SupIconName } from '#launcher/kit/icons/support-icons.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { DISCORD_URL } from '#launcher/kit/product-links.mjs';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { CopyAction } from '../model/links.ts';
import { joinDiscord } from '../model/links.ts';
import styles from './doors.module.css';
import { QuickFixes } from './quick-fixes.tsx';

/**
 * Drops the scheme for display; the copy button is given its link by the page.
 */
const DISCORD_LABEL = DISCORD_URL.replace(/^https?:\/\//, '');
/**
 * The numbers 0 to 41, one for each picture of the mosaic.
 */
const MOSAIC_TILES = Array.from({ length: 42 }, (_, tile) => tile);

interface Props {
  /** The page has no room for the open list of quick fixes. */
  isFolded: boolean;
  /**
   * Marks the ticket door as pressed while the form shows.
   */
  isComposing: boolean;
  /**
   * Spread into the community card, where it supplies both the copy action and its "Copied" state.
   */
  discordLink: CopyAction;
  onMessageTeam: () => void;
}

/** The ways to help: a column, or one strip on a narrow page. */
export function Doors({ isFolded, isComposing, discordLink, onMessageTeam }: Props) {
  const t = useT();
  const { sheetOpen } = useBugReportBridge();
  return (
    <div className={styles.doors}>
      <Community {...discordLink} />
      <Door
        className={styles.join}
        icon="discord"
        endIcon="ext"
        title={t('Join our Discord')}
        short={DISCORD_LABEL}
        onClick={singlePress(joinDiscord)}
      />
      <Door
        icon="chat"
        title={t('Message the team')}
        line={t('Opens a private ticket. Replies land here as a chat.')}
        short={t('Opens a private ticket')}
        aria-pressed={isComposing}
        onClick={onMessageTeam}
      />
      <Door
        icon="bug"
        title={t('Report a game bug')}
        line={t('Sends diagnostics if you say yes. For a reply, message the team instead.')}
        short={t('Can send diagnostics')}
        aria-haspopup="dialog"
        aria-expanded={sheetOpen}
        onClick={bugReportBridge.open}
      />
      <QuickFixes isFolded={isFolded} />
    </div>
  );
}

/**
 * Takes any button attribute besides its own, which is how the doors pass their click handler and
 * aria state.
 */
interface DoorProps extends ComponentProps<'button'> {
  icon: SupIconName;
  endIcon?: SupIconName;
  /**
   * Shown as the heading of the door. It is taken out of the props, so the button gets no native
   * tooltip from it.
   */
  title: string;
  /**
   * May be left out, as the Discord door does; its element is then rendered empty.
   */
  line?: string;
  /** Replaces the line in the strip. */
  short: string;
}

/**
 * The remaining props are spread last, so a caller may override the button type. The class name is
 * taken out first and merged, or it would replace the door's own style.
 */
const Door = ({ icon, endIcon = 'right', title, line, short, className, ...button }: DoorProps) => (
  <button type="button" className={cx(styles.door, className)} {...button}>
    <span className={styles.emblem}>
      <SupIcon name={icon} />
    </span>
    <span className={styles.words}>
      <b>{title}</b> <small className={styles.line}>{line}</small>
      <small className={styles.short}>{short}</small>
    </span>
    <SupIcon name={endIcon} className={styles.end} />
  </button>
);

function Community({ isCopied, copy }: CopyAction) {
  const t = useT();
  // An empty list adds nothing, so games without a poster are left out. The posters repeat to fill
  // the mosaic: with 5 of them, tile 7 shows the one at index 2. With none, no tiles are drawn, as
  // a remainder by 0 gives no usable index.
  const posters = useGames().data.flatMap(({ posterUrl }) => posterUrl || []);
  return (
    <section className={styles.community} aria-label={t('Discord')}>
      <div className={styles.mosaic} aria-hidden>
        <div>
          {posters.length > 0 &&
            MOSAIC_TILES.map((tile) => (
              <img key={tile} src={posters[tile % posters.length]} alt="" draggable={false} loading="lazy" />
            ))}
        </div>
        <span>
          <SupIcon name="discord" />
        </span>
      </div>
      <small>{t('The Kelvori community')}</small>
      <h2>{t('Chat with us on Discord')}</h2>
      <p>{t('Chat with the team and other streamers.')}</p>
      <div className={styles.actions}>
        <Button icon={<SupIcon name="discord" />} onClick={singlePress(joinDiscord)}>
          <span className="ellipsis">{t('Join our Discord')}</span>
          <SupIcon name="ext" />
        </Button>
        <IconButton
          label={t('Copy Discord link')}
          title={isCopied ? t('Copied') : t('Copy link')}
          look="quiet"
          onClick={copy}
        >
          <SupIcon name={isCopied ? 'check' : 'copy'} className={isCopied ? styles.done : undefined} />
        </IconButton>
      </div>
      <small>{DISCORD_LABEL}</small>
    </section>
  );
}
