/*
 * Shows a game's banner overlay as a card: a summary line, a preview over the game's art, a layout
 * switch and a row for copying the link. The card takes the banner controls from the page's
 * controller and hands them to its parts, which keep no state of their own. Changes of layout,
 * copying and opening the editor all go back through those controls.
 */
import { useLiveStatus } from '#launcher/data/live.ts';
import { BannerStage } from '#launcher/features/banner/banner-stage.tsx';
import { LAYOUT_NAMES } from '#launcher/features/banner/card-framing.ts';
import { CopyLinkButton } from '#launcher/features/stream-link/copy-link-button.tsx';
import { IconButton } from '#launcher/kit/button.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import { useHasFocus } from '#launcher/kit/use-has-focus.ts';
import { Picture } from '#scenes/common/picture.tsx';
import { useReducedMotion } from '#scenes/common/use-media-query.ts';
import { BANNER_LAYOUTS } from '#shared/banner/banner-style.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import styles from './banner-card.module.css';
import type { BannerOverlayControls } from './use-banner-controls.ts';

/**
 * The keys 0 to 9, one for each mark in the scene preview.
 */
const SCENE_SLOTS = [...Array(10).keys()];

type Props = { banner: BannerOverlayControls };

/**
 * The count comes from the mapped items, but the marks from the preview items, so the two can
 * differ. Three preview items fill marks 0, 1 and 2; more than ten fill them all.
 */
function Summary({ banner: { bannerOverlayUnavailable, bannerOverlayItems, v2 } }: Props) {
  const t = useT();
  // Comes before the empty check, so that an unavailable banner isn't reported as one without
  // mappings.
  if (bannerOverlayUnavailable) return t('Banner unavailable');
  if (bannerOverlayItems.length === 0) return t('No banner mappings');
  return (
    <>
      {tCount(bannerOverlayItems.length, '{count} mapped box', '{count} mapped boxes')}
      <span className={styles.slots} title={t('Scene preview')} aria-hidden>
        {SCENE_SLOTS.map((slot) => (
          <i key={slot} data-filled={slot < v2.previewItems.length || undefined} />
        ))}
      </span>
    </>
  );
}

function Preview({ banner: { bannerOverlayUnavailable, v2 } }: Props) {
  const t = useT();
  // The hooks stand above the early returns, since React needs them in the same order on every
  // render.
  const still = useReducedMotion();
  if (bannerOverlayUnavailable) return <p>{t('Banner overlay unavailable in this environment')}</p>;
  if (v2.previewItems.length === 0) return <p>{t('No banner mappings yet')}</p>;
  // A taller canvas only adds empty room, and would push the rail's other cards away.
  return <BannerStage style={{ ...v2.style, verticalHeight: 520 }} items={v2.previewItems} still={still} />;
}

/**
 * The link itself is never rendered: dots stand in its place, because whoever reads it off a
 * stream could use it. Copying goes through the controls' handler.
 */
function LinkRow({ banner }: Props) {
  const t = useT();
  // No status yet counts as disconnected, so the longer hint is shown until one arrives.
  const isOffline = (useLiveStatus().data?.state ?? 'disconnected') === 'disconnected';
  const status = banner.bannerOverlayCopyStatus;
  // Without a link there is nothing to copy, so the whole row gives way to a message.
  if (!banner.bannerOverlayUrl)
    return <p className={styles.link}>{t('Banner overlay unavailable in this environment')}</p>;
  // Copying can change the overlay's active game while disconnected, and the hint says so before
  // the button is pressed.
  const hint = isOffline
    ? t("Works like a password: keep it off stream. Copy makes this game the overlay's active game first.")
    : t('Works like a password: keep it off stream.');
  return (
    <div className={styles.link} title={hint}>
      <span>{t('OBS URL')}</span>
      <code role="img" aria-label={t('Hidden')}>
        ••••••••
      </code>
      <CopyLinkButton
        size="small"
        status={status}
        data-status={status}
        {...(status === 'error' && { icon: <QgIcon name="x" size={16} /> })}
        onClick={banner.handleCopyBannerOverlayUrl}
      >
        {t('Copy')}
      </CopyLinkButton>
    </div>
  );
}

/** What the banner shows for this game, with its layout and its link. */
export function BannerOverlayCard({ ctl: { banner, page } }: { ctl: GamePageController }) {
  // The layout switch below is disabled without a banner id and while `stylePending` is set, so a
  // second layout can't be chosen from here during a pending change.
  const t = useT();
  // Without focus the screen gets `data-resting`; with it, undefined leaves the attribute out.
  const hasFocus = useHasFocus();
  return (
    <section className={styles.card} aria-label={t('Banner overlay')}>
      <header>
        <div>
          <h2>{t('Banner overlay')}</h2>
          <p>
            <Summary banner={banner} />
          </p>
        </div>
        <IconButton
          label={t('Edit Banner Overlay')}
          look="ghost"
          size="small"
          onClick={banner.openBannerOverlayEditor}
        >
          <QgIcon name="edit" size={16} />
        </IconButton>
      </header>
      <div className={styles.screen} data-resting={!hasFocus || undefined}>
        <Picture src={page.liveGame.bannerUrl} fallback={null} className={styles.art} />
        <Preview banner={banner} />
      </div>
      <Segmented
        label={t('Layout')}
        size="small"
        options={BANNER_LAYOUTS.map((value) => ({ value, label: t(LAYOUT_NAMES[value]) }))}
        value={banner.v2.layout}
        onChange={banner.v2.setLayout}
        disabled={banner.bannerOverlayUnavailable || !banner.bannerOverlayId || banner.stylePending}
      />
      <LinkRow banner={banner} />
    </section>
  );
}
