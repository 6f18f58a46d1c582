/*
 * Shows what the overlap settings do to a fixed burst of gift sounds, as a timeline and a
 * sentence. simulateOverlap turns the settings into bars with a lane each, and burstGifts supplies
 * a gift for each bar by slot number. The measured height decides how many lanes are drawn, and
 * Bar places each one in percentages of the drawing. The legend names only the outcomes that
 * occur, so it changes with the settings.
 */
import { useMemo, useState } from 'react';
import { GiftArt } from '#launcher/features/pickers/gifts/gift-art.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT, useTGift } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { SoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import type { BurstSlotGift } from './burst-gifts.ts';
import { burstGifts } from './burst-gifts.ts';
import styles from './hear.module.css';
import type { OverlapBar } from './simulate.ts';
import { simulateOverlap, TIMELINE_SECONDS } from './simulate.ts';
import { useSeconds } from './use-seconds.ts';

/**
 * The height one lane needs, with the gap below it included.
 */
const LANE_PX = 24;
const LANE_GAP_PX = 4;
/**
 * Used until the drawing has a height, so the first render already has bars in it.
 */
const UNMEASURED_LANES = 5;

const percent = (share: number) => `${share * 100}%`;

/** A lead and the rest. */
function sentence(settings: SoundOverlapSettings, seconds: string, t: Translate): [string, string] {
  // Each mode returns and there is no default, so under strict null checks a mode added to the
  // settings type fails to compile until it has a sentence here.
  switch (settings.mode) {
    case 'bouncer':
      return [
        settings.bouncer_max === 1
          ? t('One sound at a time.')
          : t('At most {count} at once.', { count: settings.bouncer_max }),
        settings.bouncer_overflow === 'drop-new'
          ? t("A gift that lands while it's full is skipped.")
          : t('One more stops the oldest, so the newest gift is always heard.'),
      ];
    case 'priority':
      return [
        t('The biggest sound wins.'),
        settings.priority_overlap === 'skip'
          ? t('Smaller sounds that land during it are skipped.')
          : t('Smaller sounds that land during it play quietly underneath.'),
      ];
    case 'cooldown':
      // A gap of zero skips nothing in the simulation either, so it gets its own words instead of
      // "0 s between sounds".
      if (settings.cooldown_ms === 0)
        return [t('No gap.'), t('Every sound plays the moment its gift lands.')];
      return settings.cooldown_scope === 'same-sound'
        ? [
            t('{seconds} s between repeats.', { seconds }),
            t("The same sound can't start again inside the gap; other sounds play as normal."),
          ]
        : [
            t('{seconds} s between sounds.', { seconds }),
            t('A gift that lands inside the gap is skipped, not saved for later.'),
          ];
    case 'off':
      return [
        t('Every sound plays the moment its gift lands.'),
        t('It layers on top of whatever is playing. Great for chaos; a big gift train can stack up.'),
      ];
  }
}

/** A drawing of a burst of gift sounds under these settings. It plays nothing. */
export function Hear({ settings, gifts }: { settings: SoundOverlapSettings; gifts: readonly Gift[] }) {
  const t = useT();
  const seconds = useSeconds();
  // Kept apart from the simulation because the gifts only name the bars; a settings change doesn't
  // have to pick them again.
  const slots = useMemo(() => burstGifts(gifts), [gifts]);
  const { bars, lanes, kinds } = useMemo(() => simulateOverlap(settings), [settings]);
  // State rather than a ref object: setting it renders again, which passes the mounted element to
  // useBoxSize.
  const [drawing, setDrawing] = useState<HTMLElement | null>(null);
  const { height } = useBoxSize(drawing);
  // The last lane needs no gap below it, so one gap is added before dividing: a height of 92 gives
  // 96 / 24 = 4 lanes, and 91 gives 3. At least one lane stays, however low the drawing.
  const fitting = height ? Math.max(1, Math.floor((height + LANE_GAP_PX) / LANE_PX)) : UNMEASURED_LANES;
  // Bars in lanes past this number are left out. assignLanes puts the telling bars in the first
  // lanes, so plain ones tend to go first.
  const shownLanes = Math.min(lanes, fitting);
  const [lead, rest] = sentence(settings, seconds(settings.cooldown_ms), t);

  return (
    <div className={styles.hear} data-tuned={settings.mode !== 'off' || undefined}>
      <header>
        <b>{t("What you'll hear")}</b>
        <span data-kind="play">{t('Plays')}</span>
        {kinds.has('cut') && <span data-kind="cut">{t('Stopped early')}</span>}
        {(kinds.has('quiet') || kinds.has('duck')) && <span data-kind="quiet">{t('Plays quietly')}</span>}
        {kinds.has('skip') && <span data-kind="skip">{t('Skipped')}</span>}
      </header>
      <div ref={setDrawing} className={styles.drawing} aria-hidden>
        {slots.map((gift, slot) => {
          // The simulation adds one bar for each slot in order, skipped ones included, so the slot
          // number indexes both lists.
          const bar = bars[slot];
          return (
            bar && bar.lane < shownLanes && <Bar key={bar.slot} bar={bar} lanes={shownLanes} gift={gift} />
          );
        })}
      </div>
      <footer>
        <span>{t('Gifts land')}</span>
        <span>{t('{seconds} s later', { seconds: TIMELINE_SECONDS })}</span>
      </footer>
      <p>
        <b>{lead}</b> {rest}
      </p>
    </div>
  );
}

/**
 * Times become shares of the whole timeline for the bar, but shares of the bar's own length for
 * the quiet stretch inside it. A bar from 0.1 to 4.5 that is turned down from 2.9 sits at 1% with
 * a width of 44%, and its quiet part begins at 2.8 / 4.4, about 64% along.
 */
function Bar({ bar, lanes, gift }: { bar: OverlapBar; lanes: number; gift: BurstSlotGift }) {
  const tGift = useTGift();
  const { start, end, duck } = bar;
  const length = end - start;
  // Only the priority mode marks a bar as big, so the number appears just where it explains the
  // outcome.
  const label = bar.big ? `${tGift(gift.name)} · ${bar.priority}` : tGift(gift.name);
  return (
    <div
      className={styles.lane}
      style={{
        top: percent(bar.lane / lanes),
        height: percent(1 / lanes),
        left: percent(start / TIMELINE_SECONDS),
        width: percent(length / TIMELINE_SECONDS),
      }}
    >
      <div className={styles.bar} data-kind={bar.kind} data-big={bar.big || undefined} title={label}>
        {duck && (
          <i
            style={{
              left: percent((duck.from - start) / length),
              width: percent((duck.to - duck.from) / length),
            }}
          />
        )}
        {gift.iconUrl && <GiftArt url={gift.iconUrl} size={16} />}
        <span className="ellipsis">{label}</span>
      </div>
    </div>
  );
}
