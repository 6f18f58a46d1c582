import { useMuteWheelQuery, useUpdateMuteWheel } from '#launcher/data/mute-wheel.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { useCopyLink } from '#launcher/features/stream-link/use-copy-link.ts';
import { wideArt } from '#launcher/kit/art/game-art.ts';
import { Card } from '#launcher/kit/card.tsx';
import { PowerSwitch } from '#launcher/kit/fields/power-switch.tsx';
import { Backdrop } from '#launcher/kit/page/backdrop.tsx';
import { PageHead } from '#launcher/kit/page/page-head.tsx';
import { QsPanelError, QsPanelLoading } from '#launcher/kit/panel-states.tsx';
import { SaveStatus } from '#launcher/kit/save-status.tsx';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { useFontLinks } from '#scenes/common/use-font-links.ts';
import { muteWheelFontHrefs } from '#scenes/mute-wheel/look.ts';
import type { MuteWheelDto } from '#shared/mute-wheel/config.ts';
import { DEFAULT_MUTE_WHEEL_CONFIG } from '#shared/mute-wheel/config.ts';
import { useMuteWheelDraft, useSaveState, wheelLink } from './draft.ts';
import { LinkControls } from './link/link-controls.tsx';
import styles from './mute-wheel.module.css';
import { MwPreview } from './preview/preview.tsx';
import { StatusBand } from './status-band.tsx';
import { EditorTabs } from './tabs/editor-tabs.tsx';

export interface QuietMuteWheelPageProps {
  onBack: () => void;
}

/** The wheel that decides how long the streamer stays mute. */
export function QuietMuteWheelPage({ onBack }: QuietMuteWheelPageProps) {
  const t = useT();
  const { data: record, error, refetch, isFetching } = useMuteWheelQuery();
  const config = useMuteWheelDraft(record?.config ?? DEFAULT_MUTE_WHEEL_CONFIG);
  const link = useCopyLink({ area: 'mute', getLink: wheelLink });
  const { liveGame } = useLiveGame();
  const art = wideArt(liveGame);
  useFontLinks(record ? muteWheelFontHrefs(config.style) : []);

  return (
    <div className={styles.page} data-fills-window>
      {art && <Backdrop src={art} />}
      <PageHead
        className={styles.head}
        title={t('Mute Wheel')}
        lede={t('Viewers spin a wheel that mutes you, or saves you.')}
        onBack={onBack}
      >
        {record && <SaveState />}
        <OnSwitch record={record} />
        <LinkControls record={record} link={link} />
      </PageHead>
      <StatusBand
        isOff={record?.enabled === false}
        triggers={record && config.triggers}
        onOpenGuide={() => link.openGuide()}
      />
      {record ? (
        <>
          <MwPreview config={config} enabled={record.enabled} />
          <EditorTabs config={config} />
        </>
      ) : error ? (
        <Card className={styles.failed}>
          <QsPanelError
            title={t("Couldn't load your Mute Wheel")}
            error={error}
            onRetry={() => void refetch()}
            retrying={isFetching}
          />
        </Card>
      ) : (
        [3, 5].map((rows) => (
          <Card key={rows}>
            <QsPanelLoading rows={rows} />
          </Card>
        ))
      )}
    </div>
  );
}

const SaveState = () => <SaveStatus className={styles.saved} {...useSaveState()} />;

/** Shows the stored record, so it moves when the service has answered. */
function OnSwitch({ record }: { record: MuteWheelDto | undefined }) {
  const t = useT();
  const { mutateAsync: update, isPending } = useUpdateMuteWheel({ showsOwnErrors: true });
  const toggle = (enabled: boolean) =>
    update({ enabled }).catch(() => notify.error(t("Couldn't switch Mute Wheel. Try again.")));
  return (
    <PowerSwitch
      label={t('Mute Wheel on')}
      on={record?.enabled ?? false}
      disabled={!record}
      busy={isPending}
      onChange={toggle}
    />
  );
}
