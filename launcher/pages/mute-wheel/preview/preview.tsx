/*
 * Lays out the preview: the wheel's stage, the test buttons, the overlay switch and the live
 * strip. The enabled flag, the overlay preference and the pushed live state are reduced to one
 * mode, and that mode goes into useTests. What comes back feeds the stage and the buttons, while
 * the same mode picks button labels, the note under the switch and whether Reset is offered.
 */
import { useOverlayTests } from '#launcher/features/stream-link/preferences.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { microphone, muteWheel, play } from '#launcher/kit/icons/shapes.ts';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { MuteWheelConfig } from '#shared/mute-wheel/config.ts';
import { showsSomething } from '#shared/mute-wheel/frame.ts';
import { MUTE_WHEEL_SOURCE_SIZE as SOURCE } from '#shared/mute-wheel/style.ts';
import { textKey } from '#shared/text-key.ts';
import { useMuteWheelLiveState } from '../live-wheel.ts';
import { LiveStrip } from './live-strip.tsx';
import styles from './preview.module.css';
import type { TestMode } from './use-tests.ts';
import { useTests } from './use-tests.ts';
import { WheelStage } from './wheel-stage.tsx';

/**
 * The action goes to test() unchanged; the two text keys are translated at render, and the mode
 * decides which one is shown. `as const` keeps each action a literal type, which test() needs.
 */
const BUTTONS = [
  { action: 'mute', test: textKey('Test mute spin'), live: textKey('Spin mute wheel') },
  { action: 'demute', test: textKey('Test demute spin'), live: textKey('Spin demute wheel') },
  { action: 'unmute', test: textKey('Test full unmute'), live: textKey('Full unmute') },
] as const;

/**
 * Keyed by the TestMode values, since the mode indexes it directly. The notes show only while the
 * wheel is enabled; otherwise the switch explains what to turn on.
 */
const MODE_NOTES = {
  local: textKey('Tests only play here. Nothing reaches your stream.'),
  overlay: textKey('Tests play here and on your OBS source. No viewer needed.'),
  live: textKey("You're live. These are real spins: viewers see them and the mute timer runs."),
};

export function MwPreview({ config, enabled }: { config: MuteWheelConfig; enabled: boolean }) {
  const t = useT();
  const live = useMuteWheelLiveState();
  // The preference isn't touched when the wheel is turned off. The switch shows the mode instead,
  // so it reads off while disabled and returns to the chosen setting afterwards.
  const [wantsOverlay, setWantsOverlay] = useOverlayTests('mute');
  let mode: TestMode = 'local';
  // Real spins need all three: wheel enabled, switch on and stream live. With the switch off, the
  // mode stays local even during a stream, so a press can't reach viewers.
  if (enabled && wantsOverlay) mode = live?.live ? 'live' : 'overlay';
  // `waiting` names the one action held back by a save, or is null. That button looks busy and the
  // whole row gets aria-disabled, which doesn't block clicks; test() itself ignores presses made
  // meanwhile.
  const { shown, test, waiting, reset } = useTests(config, mode);
  // Without the switch, the stage stays empty while viewers see the live wheel.
  const isOnStream = live?.live && (live.spinning || live.muteRemainingMs > 0);

  return (
    <section className={styles.preview} aria-label={t('Preview')} data-mode={mode}>
      <div className={styles.room}>
        <div className={styles.source} style={{ aspectRatio: SOURCE.width / SOURCE.height }}>
          <WheelStage style={config.style} {...shown} />
          <div className={styles.idle}>
            <Glyph drawing={muteWheel} size={36} />
            {!isOnStream && <b>{t('Nothing on stream right now.')}</b>}
            {mode !== 'live' && t('Press a Test button to see a spin here.')}
          </div>
          <small>{`${SOURCE.width} × ${SOURCE.height}`}</small>
        </div>
      </div>
      <div className={styles.buttons}>
        {BUTTONS.map(({ action, ...labels }) => (
          <Button
            key={action}
            size="small"
            look={action === 'mute' ? 'primary' : 'secondary'}
            icon={action === 'mute' && <Glyph drawing={play} size={16} />}
            busy={action === waiting}
            aria-disabled={waiting !== null || undefined}
            onClick={() => test(action)}
          >
            {t(mode === 'live' ? labels.live : labels.test)}
          </Button>
        ))}
        {mode !== 'live' && (
          <Button
            size="small"
            look="ghost"
            title={t('Stop the test and clear its timer')}
            disabled={!showsSomething(shown.frame)}
            onClick={reset}
          >
            {t('Reset')}
          </Button>
        )}
      </div>
      <div className={styles.notes}>
        <Switch
          label={t('Also show tests on my overlay')}
          detail={enabled ? t(MODE_NOTES[mode]) : t('Turn Mute Wheel on to show tests on your overlay.')}
          on={mode !== 'local'}
          disabled={!enabled}
          onChange={setWantsOverlay}
        />
        <SmallPrint icon={<Glyph drawing={microphone} size={15} />}>
          {t(
            "The Mute Wheel shows the timer on stream — it doesn't mute your microphone. Mute your own mic when it lands.",
          )}
        </SmallPrint>
      </div>
      <LiveStrip live={live} enabled={enabled} />
    </section>
  );
}
