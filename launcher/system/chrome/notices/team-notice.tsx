/*
 * Turns a banner into the slots of the shared notice rail. The banner's type selects a tone, an
 * icon and a tag, while its message is split into a headline and an optional link. No state lives
 * here: a dismissal goes to the notice store with the whole unsplit message, and the store decides
 * what follows.
 */
import { Button, LinkButton } from '#launcher/kit/button.tsx';
import { CxIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { textKey } from '#shared/text-key.ts';
import { splitBannerLink } from './banner-link.ts';
import styles from './notice-rail.module.css';
import { NoticeRail } from './notice-rail.tsx';
import { noticeActions } from './notice-store.ts';
import type { TeamBanner } from './pick-notice.ts';
import { bannerTone } from './pick-notice.ts';

/**
 * Longer lists are cut, not scaled: of eight posters the first five are drawn, and a list of three
 * is drawn whole.
 */
const MAX_POSTERS = 5;

const LOOKS = {
  critical: { tone: 'crit', icon: 'alert', tag: textKey('Important') },
  warning: { tone: 'warn', icon: 'mega', tag: textKey('Heads up') },
  info: { tone: 'info', icon: 'spark', tag: null },
} as const;

interface Props {
  banner: TeamBanner;
  posters: readonly string[];
}

/**
 * The poster's address doubles as the React key, so the same address twice among the first five
 * would give duplicate keys.
 */
const PosterFan = ({ posters }: Pick<Props, 'posters'>) => (
  <div className={styles.fan}>
    {posters.slice(0, MAX_POSTERS).map((poster) => (
      <img key={poster} src={poster} alt="" draggable={false} />
    ))}
  </div>
);

/** An announcement of the Kelvori team. */
export function TeamNotice({ banner, posters }: Props) {
  const t = useT();
  // Only the info look has a null tag, which leaves its place in the eyebrow empty. The tone also
  // decides about the art (info alone) and the closing line (crit alone, and just when the banner
  // can't be dismissed).
  const { tone, icon, tag } = LOOKS[bannerTone(banner.type)];
  // Without a url there is no link button. The label 'discord' changes its icon and wording, and
  // other labels read "Open link".
  const { text, url, label } = splitBannerLink(banner.message);
  return (
    <NoticeRail
      tone={tone}
      label={t('Announcement from the Kelvori team')}
      tile={<CxIcon name={icon} />}
      eyebrow={[
        <span key="team" className={styles.team}>
          <QsIcon name="bolt" />
          {t('Kelvori team')}
        </span>,
        tag && <b key="tag">{t(tag)}</b>,
      ]}
      headline={text}
      wrap
      art={tone === 'info' && posters.length > 0 && <PosterFan posters={posters} />}
      actions={
        <>
          {url && (
            <LinkButton
              size="small"
              href={url}
              title={url}
              icon={label === 'discord' && <CxIcon name="discord" size={16} />}
            >
              {label === 'discord' ? t('Open Discord') : t('Open link')}
              <CxIcon name="ext" size={14} />
            </LinkButton>
          )}
          {banner.dismissible ? (
            <Button
              size="small"
              icon={<CxIcon name="check" size={16} />}
              onClick={() => noticeActions.dismissBanner(banner.message)}
            >
              {t('Got it')}
            </Button>
          ) : (
            tone === 'crit' && (
              <span className={styles.cleared}>
                <CxIcon name="info" size={16} />
                {t("We'll clear this when it's fixed")}
              </span>
            )
          )}
        </>
      }
    />
  );
}
