import { useState } from 'react';
import { useRegenerateMuteWheelUrl } from '#launcher/data/mute-wheel.ts';
import { CopyLinkButton } from '#launcher/features/stream-link/copy-link-button.tsx';
import { IconButton } from '#launcher/kit/button.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { help, more, refresh } from '#launcher/kit/icons/shapes.ts';
import { QgMenuItem, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { QuietConfirm } from '#launcher/kit/sheet/confirm.tsx';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { MuteWheelDto } from '#shared/mute-wheel/config.ts';
import type { CopyLink } from './copy-guide.tsx';
import { MwCopyGuide } from './copy-guide.tsx';

/** "Copy link" and the "More" menu, with the guide and the confirm that they open. */
export function LinkControls({ record, link }: { record: MuteWheelDto | undefined; link: CopyLink }) {
  const t = useT();
  const menu = useMenu();
  const [isConfirming, setConfirming] = useState(false);
  const { mutateAsync: regenerate, isPending } = useRegenerateMuteWheelUrl({ showsOwnErrors: true });

  function askForNewLink(): void {
    link.closeGuide();
    setConfirming(true);
  }

  async function makeNewLink(): Promise<void> {
    try {
      await regenerate();
    } catch {
      notify.error(t("Couldn't make a new link. Try again."));
      return;
    }
    setConfirming(false);
    // The clipboard may hold the dead link, and the toast says to paste.
    if (await link.copy()) notify.success(t('New link made. Paste it into your streaming app.'));
    else link.openGuide('error');
  }

  return (
    <>
      <CopyLinkButton status={link.status} disabled={!record} onClick={link.copyAndGuide} />
      <IconButton label={t('More')} disabled={!record} {...menu.button()}>
        <Glyph drawing={more} size={18} />
      </IconButton>
      {menu.anchor && (
        <QgPopover anchor={menu.anchor} align="right" label={t('More')} onClose={menu.close}>
          <QgMenuItem icon={<Glyph drawing={help} size={18} />} onClick={menu.choose(() => link.openGuide())}>
            {t('How to add it')}
          </QgMenuItem>
          <QgMenuItem
            icon={<Glyph drawing={refresh} size={18} />}
            disabled={!record?.exists}
            note={record?.exists ? undefined : t('Copy the link first')}
            onClick={menu.choose(askForNewLink)}
          >
            {t('Regenerate link')}
          </QgMenuItem>
        </QgPopover>
      )}
      {record && link.guide && <MwCopyGuide record={record} link={link} onRegenerate={askForNewLink} />}
      {isConfirming && (
        <QuietConfirm
          icon="refresh"
          tone="warning"
          title={t('Make a new link?')}
          lede={t('The old link stops working. Paste the new one into OBS or TikTok LIVE Studio.')}
          confirmLabel={t('Make a new link')}
          pendingLabel={t('Making…')}
          pending={isPending}
          onConfirm={makeNewLink}
          onCancel={() => setConfirming(false)}
        />
      )}
    </>
  );
}
