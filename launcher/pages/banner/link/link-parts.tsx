/*
 * Draws the card that shows the banner link in masked form, with a button that copies it, a button
 * that opens the guide for adding it, and a line about the game it is set to. All state comes in
 * through `link`, the object `useBannerLink` returns; the components here keep none and receive
 * only the masked address. The copy button and the game line are exported as well, so they can
 * stand outside the card and still agree with it when given the same `link`.
 */
import { CopyLinkButton } from '#launcher/features/stream-link/copy-link-button.tsx';
import type { ButtonProps } from '#launcher/kit/button.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { SLOT_MARK, withSlot } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import parts from '../parts.module.css';
import { BneIcon } from '../parts.tsx';
import styles from './link.module.css';
import type { BannerLink } from './use-banner-link.ts';
import { BULLETS } from './use-banner-link.ts';

export interface LinkProps {
  link: BannerLink;
  game: Pick<CatalogGame, 'id' | 'name'>;
}

/**
 * The caller's button props are spread last, so they win: passing `size` is harmless, but passing
 * `disabled`, `title` or `onClick` replaces the value worked out here.
 */
export function CopyBannerLink({ link, ...button }: ButtonProps & { link: BannerLink }) {
  const t = useT();
  return (
    <CopyLinkButton
      status={link.copyStatus}
      title={link.copySwitchesGame ? t('Copying also switches the banner to this game') : undefined}
      // A link that is being replaced would be dead by the time it is pasted.
      disabled={!link.available || link.regenerating}
      onClick={() => void link.copy()}
      {...button}
    />
  );
}

function HowToAdd({ link }: { link: BannerLink }) {
  const t = useT();
  return (
    <Button
      look="link"
      size="small"
      title={t('How to add it in OBS or TikTok LIVE Studio')}
      onClick={link.openSheet}
    >
      {t('How to add it')}
      <BneIcon name="right" />
    </Button>
  );
}

/** Which game's cards the link shows. */
export function BannerTarget({ link: { activeGameId }, game }: LinkProps) {
  const t = useT();
  // A null `activeGameId` matches no game, so it falls through to the "not set" text, while the id
  // of some other game gives the "another game" text.
  const isThisGame = activeGameId === game.id;
  const elsewhere = activeGameId ? t('Banner set to another game') : t('Not set to a game yet');
  return (
    <p className={styles.target} data-lit={isThisGame || undefined}>
      <span className="ellipsis">
        {isThisGame
          ? withSlot(t('Banner set to: {game}', { game: SLOT_MARK }), <b>{game.name}</b>)
          : elsewhere}
      </span>
    </p>
  );
}

/** While the column is `busy`, the card gives way sooner in a low window. */
export function StreamCard({ link, game, busy }: LinkProps & { busy: boolean }) {
  // `maskedUrl` ends in the 16 characters of `BULLETS`. The row cuts those off and puts 8 back
  // outside the `ellipsis` span, so `host/folder/` plus 16 bullets becomes `host/folder/` plus 8.
  // With no usable address the mask is bullets alone, the span is empty and the 8 bullets still
  // show.
  const t = useT();
  return (
    <section
      className={cx(parts.panel, styles.card)}
      aria-label={t('On your stream')}
      data-busy={busy || undefined}
    >
      <header>
        <h2 className="ellipsis">{t('On your stream')}</h2>
        <HowToAdd link={link} />
      </header>
      <div className={styles.row}>
        <BneIcon name="lock" size={14} />
        <code role="img" aria-label={t('Your private banner link, hidden')} title={link.maskedUrl}>
          <span className="ellipsis">{link.maskedUrl.slice(0, -BULLETS.length)}</span>
          {BULLETS.slice(0, 8)}
        </code>
        <CopyBannerLink link={link} size="small" />
      </div>
      <BannerTarget link={link} game={game} />
    </section>
  );
}
