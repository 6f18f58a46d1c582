/*
 * Renders the widget's controls: its on/off switch, the copy and regenerate buttons, the readiness
 * chips and the way into the guide. Copying goes through `useCopyLink`, which asks `getLink` for
 * the URL and supplies the status and guide state shown here. If the widget has no URL yet,
 * copying first sends an update to get one. A failure of that update is shown inside the guide.
 */
import type { ReactNode } from 'react';
import { useUpdateLuckyWidget } from '#launcher/data/lucky.ts';
import { CopyLinkButton } from '#launcher/features/stream-link/copy-link-button.tsx';
import { useCopyLink } from '#launcher/features/stream-link/use-copy-link.ts';
import { Button } from '#launcher/kit/button.tsx';
import { PowerSwitch } from '#launcher/kit/fields/power-switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';
import type { LuckyWidget } from '#shared/lucky/records.ts';
import { textKey } from '#shared/text-key.ts';
import { LuckyCopyGuide, SOURCE_SIZE } from './copy-guide.tsx';
import styles from './header.module.css';
import { RegenerateButton } from './regenerate-button.tsx';

/**
 * Looked up by kind and then by the current state, and names what a click will do: while on, the
 * label says "Disable".
 */
const SWITCH_LABELS = {
  wheel: { on: textKey('Disable Verer Edive'), off: textKey('Enable Verer Edive') },
  cards: { on: textKey('Disable Zeriv Odedo'), off: textKey('Enable Zeriv Odedo') },
};

interface Props {
  kind: LuckyKind;
  widget: LuckyWidget | null;
  saveStatus: ReactNode;
  readiness: ReactNode;
}

/** The end of the title row, and the band below it: the picker's switch, its link, and whether it is ready. */
export function WidgetTools({ kind, widget, saveStatus, readiness }: Props) {
  const t = useT();
  // Separate from `create`, so getting a link doesn't make the switch look busy, and a failed
  // switch doesn't appear as a link error in the guide.
  const switching = useUpdateLuckyWidget();
  // `LuckyCopyGuide` shows this mutation's error itself, through `failure`.
  const create = useUpdateLuckyWidget({ showsOwnErrors: true });
  const link = useCopyLink({
    area: 'lucky',
    // An existing URL is reused. Otherwise the update carries only `kind`, with no `enabled`
    // value, and the URL is taken from its result.
    getLink: async () => widget?.obsUrl || (await create.mutateAsync({ kind })).obsUrl,
  });
  // A widget that doesn't exist yet shows as off.
  const isOn = widget?.enabled ?? false;
  // Shown twice, as the copy button's tooltip and in the band, from the same `SOURCE_SIZE` as the
  // guide.
  const sizeHint = t('Recommended browser source size: {width} × {height}', SOURCE_SIZE);
  return (
    <>
      <div className={styles.tools}>
        {saveStatus}
        <PowerSwitch
          label={t(SWITCH_LABELS[kind][isOn ? 'on' : 'off'])}
          on={isOn}
          busy={switching.isPending}
          onChange={(enabled) => switching.mutate({ kind, enabled })}
        >
          {isOn ? t('Enabled') : t('Disabled')}
        </PowerSwitch>
        <CopyLinkButton
          status={link.status}
          className={styles.copy}
          title={sizeHint}
          onClick={link.copyAndGuide}
        >
          {t('Copy OBS URL')}
        </CopyLinkButton>
        <RegenerateButton kind={kind} hasLink={widget !== null} />
      </div>
      <div className={styles.band}>
        {readiness}
        <p className={styles.size}>
          {sizeHint}
          <span> · {t('Keep it clear of your banner strip and alerts.')}</span>
        </p>
        <Button
          look="link"
          title={t('How to add it in OBS or TikTok LIVE Studio')}
          onClick={() => link.openGuide()}
        >
          {t('How to add it')}
        </Button>
      </div>
      {link.guide && (
        <LuckyCopyGuide
          name={t(KIND_NAMES[kind])}
          isCopied={link.guide.outcome === 'copied'}
          status={link.status}
          failure={create.error}
          onCopy={link.copy}
          onClose={link.closeGuide}
        />
      )}
    </>
  );
}
