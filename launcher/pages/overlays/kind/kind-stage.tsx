/*
 * Draws the overlay on the stage, with a summary below it and a test button where one applies. The
 * content comes from useKindPreview, live or sample. The two tests take different paths: a test
 * alert lives in local state here and replaces the drawn content for a while, whereas a test gift
 * is reported through onTestGift and returns inside sample.
 */
import { useEffect, useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { OverlayFrame } from '#scenes/overlays/overlay-frame.tsx';
import { playOverlaySound } from '#scenes/overlays/sound.ts';
import { OVERLAY_TYPE_META } from '#shared/stream-overlays/catalog.ts';
import type { FollowerAlertState } from '#shared/stream-overlays/states.ts';
import type { FollowerAlertStyle } from '#shared/stream-overlays/styles.ts';
import { isGiftScene } from '#shared/stream-overlays/types.ts';
import { Stage, StageSummary } from '../editor/stage.tsx';
import type { KindOverlay } from '../families.ts';
import { OvlIcon } from '../icons.tsx';
import { TypeIcon } from '../parts.tsx';
import { OverlayDraw } from '../preview/overlay-draw.tsx';
import { sampleViewer } from '../preview/samples.ts';
import { KindLine, kindDetail } from './summary.tsx';
import type { KindSample } from './use-kind-preview.ts';
import { countingOf, useKindPreview } from './use-kind-preview.ts';

/** Time for a test alert to leave. */
const LEAVING_MS = 500;

/** Presses during a running alert walk through the sample viewers. */
function useTestAlert() {
  // Null while no test runs. The duration is stored with the alert, so changing the setting midway
  // doesn't alter the one on show.
  const [alert, setAlert] = useState<{ turn: number; shownMs: number; state: FollowerAlertState } | null>(
    null,
  );
  useEffect(() => {
    if (!alert) return;
    // An alert of 5 seconds is removed after 5 * 1000 + 500 = 5500 ms. Another press replaces the
    // alert, and the cleanup cancels the old timer, which would otherwise cut the new alert short.
    const timer = setTimeout(() => setAlert(null), alert.shownMs + LEAVING_MS);
    return () => clearTimeout(timer);
  }, [alert]);

  function play({ displaySeconds, sound, volume }: FollowerAlertStyle): void {
    // Three quick presses give turns 0, 1 and 2; once the alert has gone, the next press starts at
    // 0 again.
    const turn = alert ? alert.turn + 1 : 0;
    // seq can stay 1 because the drawing is keyed by turn and mounts anew for each press. The
    // alert is then already in the state at mount, which is why the drawing gets
    // skipExistingAlerts={false}.
    const state = { stream: 'test', seq: 1, recent: [{ seq: 1, viewer: sampleViewer(turn) }], visible: true };
    setAlert({ turn, shownMs: displaySeconds * 1000, state });
    // Called from the press and not from an effect, so a redraw can't repeat the sound.
    playOverlaySound(sound, volume);
  }

  return [alert, play] as const;
}

interface Props {
  overlay: KindOverlay;
  sample: KindSample;
  art: string | null;
  onTestGift: () => void;
}

export function KindStage({ overlay, sample, art, onTestGift }: Props) {
  const t = useT();
  const { content, isLive, sceneKey } = useKindPreview(overlay, sample);
  const [alert, playAlert] = useTestAlert();

  // Gift scenes lose their test button while live, when the stage shows the stream's own content.
  // Types that are neither alerts nor gift scenes end up with false, so no button is drawn.
  const action =
    overlay.type === 'follower_alert' ? (
      <Button size="small" icon={<OvlIcon name="play" />} onClick={() => playAlert(overlay.style)}>
        {t('Play a test alert')}
      </Button>
    ) : (
      isGiftScene(overlay.type) &&
      !isLive && (
        <Button size="small" icon={<OvlIcon name="gift" />} onClick={onTestGift}>
          {overlay.type === 'coin_jar' ? t('Drop a test gift') : t('Send a test gift')}
        </Button>
      )
    );

  return (
    <Stage
      art={art}
      live={isLive ? { what: t('Live'), where: t('this stream') } : null}
      sourceLabel={isLive ? t('Live this stream') : t('Preview with sample names')}
      enabled={overlay.enabled}
      summary={
        <StageSummary
          badge={<TypeIcon icon={OVERLAY_TYPE_META[overlay.type].icon} size={24} />}
          line={<KindLine content={content} isLive={isLive} popRoses={countingOf(overlay).popRoses} />}
          detail={kindDetail(overlay, t)}
          action={action}
        />
      }
    >
      <OverlayFrame type={overlay.type}>
        {alert && content.type === 'follower_alert' ? (
          <OverlayDraw key={alert.turn} {...content} state={alert.state} skipExistingAlerts={false} />
        ) : (
          <OverlayDraw key={sceneKey} {...content} sampleViewer={isLive ? undefined : sampleViewer(0)} />
        )}
      </OverlayFrame>
    </Stage>
  );
}
