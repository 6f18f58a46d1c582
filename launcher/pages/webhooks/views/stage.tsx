/*
 * Combines the current status of the webhooks with a fixed explanation in three stops: viewer,
 * this PC, tool. `Stage` works out no status of its own beyond the accent on its tile; it forwards
 * those props to `Status`.
 */
import type { ReactNode } from 'react';
import { GiftArt } from '#launcher/features/pickers/gifts/gift-art.tsx';
import { IconTile } from '#launcher/kit/icon-tile.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import { Hint, WhIcon } from '../icons.tsx';
import styles from './stage.module.css';
import type { StatusProps } from './status.tsx';
import { Status } from './status.tsx';
import { Caption, Surface } from './surface.tsx';

/**
 * What `Stage` doesn't pick out by name ends up in `status`, so a new field in `StatusProps`
 * reaches `Status` without a change here.
 */
interface Props extends StatusProps {
  social: boolean;
  /**
   * Without a value no image is drawn. It is also the key, so a new address mounts a fresh image
   * element instead of changing the old one.
   */
  art: string | null | undefined;
  sampleGift: Gift | null;
}

/**
 * The tile is accented once the page is ready and the master switch is on. Warnings don't count,
 * so it can be accented while the headline says "Almost ready".
 */
export function Stage({ social, art, sampleGift, ...status }: Props) {
  const t = useT();
  return (
    <Surface className={styles.stage} aria-label={t('How it works')}>
      {art && <img key={art} className={styles.art} src={art} alt="" draggable={false} />}
      <div className={styles.console}>
        <IconTile accent={status.state === 'ready' && status.master.on}>
          <WhIcon name="hook" />
        </IconTile>
        <div className={styles.status}>
          <Caption>{t('Status')}</Caption>
          <Status {...status} />
        </div>
      </div>
      <div className={styles.how}>
        <Caption>{t('How it works')}</Caption>
        <ol>
          <Stop title={social ? t('A viewer gifts, follows, shares or chats') : t('A viewer gifts or chats')}>
            <GiftArt url={sampleGift?.iconUrl} size={22} />
          </Stop>
          <Stop title={t('This PC sends')} detail={t("To the address you set, only while you're LIVE")}>
            <WhIcon name="bolt" />
          </Stop>
          <Stop title={t('Your tool reacts')} detail={t('Streamer.bot, Zapier and more')}>
            <WhIcon name="plug" />
          </Stop>
        </ol>
        <div className={styles.footnotes}>
          <Hint icon="pc">{t('Works with apps on this PC, your home network or online.')}</Hint>
          <Hint icon="note">{t('Can play a sound here too')}</Hint>
        </div>
      </div>
    </Surface>
  );
}

/**
 * `children` is the picture in the tile. Without `detail` the small line is left out, as in the
 * first stop.
 */
const Stop = ({ title, detail, children }: { title: string; detail?: string; children: ReactNode }) => (
  <li>
    <div className={styles.link}>
      <IconTile>{children}</IconTile>
    </div>
    <b>{title}</b>
    {detail && <small>{detail}</small>}
  </li>
);
