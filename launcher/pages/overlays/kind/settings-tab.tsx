/*
 * Draws the settings tab of the overlays that aren't goal bars. Follower alerts have a panel of
 * their own; the other types share a frame that adds the jar, rain or balloon part, a head count
 * for the leader lists, a switch for keeping the day's counts, and a note on what is counted.
 * Edits leave as patches by one of two ways: onStyle for looks and sound, onConfig for how things
 * are counted. SceneSound and GiftSizes are pieces that several panels reuse.
 */
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import {
  BALLOON_POP_LIMITS,
  COIN_JAR_LIMITS,
  FOLLOWER_ALERT_LIMITS,
  GIFT_RAIN_LIMITS,
  LEADER_LIMITS,
} from '#shared/stream-overlays/limits.ts';
import type { StreamOverlay } from '#shared/stream-overlays/records.ts';
import { CountField, Note, PercentSlider } from '../editor/fields.tsx';
import { SoundFields, VolumeSlider } from '../editor/sound-fields.tsx';
import type { KindOverlay, KindOverlayType } from '../families.ts';
import { countingOf } from './use-kind-preview.ts';

/**
 * The type parameter narrows the overlay, so a panel can read fields such as displaySeconds
 * without checking the type. The callbacks don't depend on it, which lets one pair be handed down
 * to any panel.
 */
interface Props<Type extends KindOverlayType = KindOverlayType> {
  overlay: StreamOverlay<Type>;
  onStyle: (patch: Partial<KindOverlay['style']>) => void;
  onConfig: (patch: Partial<KindOverlay['defaultConfig']>) => void;
}

/**
 * changes gathers onStyle and onConfig for spreading. The type checks are written out one by one
 * because each narrows overlay to what its panel accepts.
 */
export function KindSettingsTab({ overlay, ...changes }: Props) {
  const t = useT();
  // Alerts leave before the shared frame, since their own note explains one alert per stream and
  // the counting note would not fit.
  if (overlay.type === 'follower_alert') return <AlertSettings overlay={overlay} {...changes} />;
  // Read for all remaining types, including those whose config has no keepForDay. The switch
  // therefore tests for the key itself, while the note just follows the value.
  const { count, keepForDay } = countingOf(overlay);
  return (
    <>
      {overlay.type === 'coin_jar' && <JarSettings overlay={overlay} {...changes} />}
      {overlay.type === 'gift_rain' && <RainSettings overlay={overlay} {...changes} />}
      {overlay.type === 'balloon_pop' && <BalloonSettings overlay={overlay} {...changes} />}
      {(overlay.type === 'top_gifters' || overlay.type === 'top_likers') && (
        <CountField
          label={t('How many people')}
          hint={t('Up to 10')}
          unit={t('people')}
          limit={LEADER_LIMITS.count}
          quick={[1, 3, 5, 10]}
          value={count}
          onChange={(next) => changes.onConfig({ count: next })}
        />
      )}
      {'keepForDay' in overlay.defaultConfig && (
        <Switch
          label={t('Keep for the day')}
          detail={t("Carries today's best into your next stream. Starts over tomorrow.")}
          on={keepForDay}
          onChange={(on) => changes.onConfig({ keepForDay: on })}
        />
      )}
      <Note
        text={
          keepForDay
            ? t("Counts **today's streams**. It starts over on a new day.")
            : t('Counts **this stream only**. It starts over each time you go LIVE.')
        }
      />
    </>
  );
}

/**
 * The chosen seconds also time the stage's test alert: 8 here keeps it up for 8000 ms before it
 * leaves. SoundFields gets onStyle directly, as its patches are style patches already.
 */
function AlertSettings({ overlay: { style }, onStyle }: Props<'follower_alert'>) {
  const t = useT();
  return (
    <>
      <CountField
        label={t('Show each alert for')}
        hint={t('They wait their turn, never overlapping')}
        unit={t('seconds')}
        limit={FOLLOWER_ALERT_LIMITS.displaySeconds}
        quick={[3, 5, 8, 10]}
        value={style.displaySeconds}
        onChange={(displaySeconds) => onStyle({ displaySeconds })}
      />
      <SoundFields
        hint={t('Plays on your stream with each alert')}
        sound={style.sound}
        volume={style.volume}
        onChange={onStyle}
      />
      <Note
        text={t(
          "Each new follower gets **one alert per stream**. Unfollowing and following again doesn't repeat it.",
        )}
      />
    </>
  );
}

/**
 * Its note comes on top of the frame's counting note, so a jar shows two: one on filling up, one
 * on when counting starts over.
 */
function JarSettings(props: Props<'coin_jar'>) {
  const t = useT();
  return (
    <>
      <SceneSound {...props} hint={t('A soft clink as each gift lands')} />
      <GiftSizes {...props} />
      <Note
        text={t(
          "The jar **starts empty each time you go LIVE**. When it's full, gifts overflow down the sides.",
        )}
      />
    </>
  );
}

function RainSettings(props: Props<'gift_rain'>) {
  const t = useT();
  return (
    <>
      <GiftSizes {...props} />
      <PercentSlider
        label={t('Fall speed')}
        hint={t('How fast the gifts fall.')}
        limit={GIFT_RAIN_LIMITS.speed}
        step={10}
        value={props.overlay.style.speed}
        onChange={(speed) => props.onStyle({ speed })}
      />
      <Note
        text={t(
          'Every gift falls **as its own picture**. Gifts of 1,000 coins and up bring a golden shower of small ones.',
        )}
      />
    </>
  );
}

/**
 * Works on both halves of the overlay: popRoses and likes are config, giftSize and sound are
 * style. The gift size has its own slider here because GiftSizes also edits bigGiftSize and knows
 * just the limits of the jar and the rain.
 */
function BalloonSettings(props: Props<'balloon_pop'>) {
  const { overlay, onStyle, onConfig } = props;
  const t = useT();
  // popRoses is measured in Roses: at 30 the balloon needs the air of 30 of them. The likes text
  // takes its number from BALLOON_POP_LIMITS.likesPerRose, so changing the limit changes the text
  // too.
  return (
    <>
      <CountField
        label={t('Balloon size')}
        hint={t('Bigger gifts add more air')}
        unit={t('Roses to pop')}
        limit={BALLOON_POP_LIMITS.popRoses}
        quick={[10, 30, 100, 300]}
        value={overlay.defaultConfig.popRoses}
        onChange={(popRoses) => onConfig({ popRoses })}
      />
      <Switch
        label={t('Likes add air')}
        detail={t('Every {n} likes blow it up as much as a Rose', { n: BALLOON_POP_LIMITS.likesPerRose })}
        on={overlay.defaultConfig.likes}
        onChange={(likes) => onConfig({ likes })}
      />
      <SceneSound {...props} hint={t('A pop when it bursts')} />
      <PercentSlider
        label={t('Gift size')}
        hint={t('The gifts flying in, bigger or smaller.')}
        limit={BALLOON_POP_LIMITS.giftSize}
        step={5}
        value={overlay.style.giftSize}
        onChange={(giftSize) => onStyle({ giftSize })}
      />
    </>
  );
}

/**
 * Turning the sound off patches sound alone. The volume stays in the style while its slider is
 * hidden, and is there again when the sound is turned back on.
 */
function SceneSound({
  overlay: { style },
  hint,
  onStyle,
}: Props<'coin_jar' | 'balloon_pop'> & { hint: string }) {
  const t = useT();
  return (
    <>
      <Switch label={t('Sound')} detail={hint} on={style.sound} onChange={(sound) => onStyle({ sound })} />
      {style.sound && <VolumeSlider value={style.volume} onChange={(volume) => onStyle({ volume })} />}
    </>
  );
}

function GiftSizes({ overlay: { type, style }, onStyle }: Props<'coin_jar' | 'gift_rain'>) {
  const t = useT();
  // Two types are allowed here, so anything but the jar means the rain. Allowing a third type in
  // the props would need a branch of its own, or it would get the rain's limits.
  const limits = type === 'coin_jar' ? COIN_JAR_LIMITS : GIFT_RAIN_LIMITS;
  return (
    <>
      <PercentSlider
        label={t('Gift size')}
        hint={t('Every gift, bigger or smaller.')}
        limit={limits.giftSize}
        step={5}
        value={style.giftSize}
        onChange={(giftSize) => onStyle({ giftSize })}
      />
      <PercentSlider
        label={t('Big gift size')}
        hint={t(
          'How big the biggest gifts get. Gifts of 199 coins and up grow towards it; 100% keeps them the same size as the rest.',
        )}
        limit={limits.bigGiftSize}
        step={10}
        value={style.bigGiftSize}
        onChange={(bigGiftSize) => onStyle({ bigGiftSize })}
      />
    </>
  );
}
