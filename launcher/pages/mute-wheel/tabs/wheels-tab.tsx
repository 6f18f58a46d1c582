/*
 * Edits the segments of the two wheels, the one that adds mute time and the one that takes it off.
 * Both use the same list component, and differ in their texts, the demute flag and the config
 * field they write. A change climbs in steps: a row reports the changed fields, the list builds a
 * new array around them, and the tab sends that array through editWheel. The style comes along so
 * that each row can show the colour and fallback label that fit the current design.
 */
import type { ReactNode } from 'react';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { ColorPick } from '#launcher/kit/fields/color-pick.tsx';
import { NumberInput } from '#launcher/kit/fields/number-input.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import type { Drawing } from '#launcher/kit/icons/drawing.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { chevronDown, chevronUp, x } from '#launcher/kit/icons/shapes.ts';
import { singlePress } from '#launcher/kit/single-press.ts';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import { segmentLabel } from '#scenes/mute-wheel/labels.ts';
import { muteWheelLuckyPalette } from '#scenes/mute-wheel/look.ts';
import type { MuteWheelConfig, MuteWheelSegment } from '#shared/mute-wheel/config.ts';
import { MUTE_WHEEL_LIMITS as LIMITS } from '#shared/mute-wheel/limits.ts';
import { FALLBACK_SEGMENT_COLOR } from '#shared/mute-wheel/spin.ts';
import type { MuteWheelStyle } from '#shared/mute-wheel/style.ts';
import { isMuteWheelLuckyDesign } from '#shared/mute-wheel/style.ts';
import { freshId } from '#shared/mute-wheel/values.ts';
import { editWheel } from '../draft.ts';
import { formatOdds, moveItem, segmentOdds } from '../mute-wheel-editing.ts';
import { Section } from './parts.tsx';
import styles from './wheels-tab.module.css';

export function MwWheelsTab({
  config: { style, muteSegments, demuteSegments },
}: {
  config: MuteWheelConfig;
}) {
  // Each callback writes only its own list, so editing one wheel sends nothing about the other.
  const t = useT();
  return (
    <>
      <SegmentList
        title={t('Mute wheel')}
        lede={t('Each result adds that many seconds to your mute.')}
        style={style}
        demute={false}
        segments={muteSegments}
        onChange={(segments) => editWheel({ muteSegments: segments })}
      />
      <SegmentList
        title={t('Demute wheel')}
        lede={t('Each result takes that many seconds off. The timer never goes below zero.')}
        style={style}
        demute
        segments={demuteSegments}
        onChange={(segments) => editWheel({ demuteSegments: segments })}
      />
    </>
  );
}

/**
 * What a row needs to know about its wheel besides the segment. The list passes both through
 * untouched.
 */
interface WheelLook {
  style: MuteWheelStyle;
  demute: boolean;
}

interface SegmentListProps extends WheelLook {
  title: string;
  lede: string;
  segments: MuteWheelSegment[];
  /**
   * Receives the whole list in its new order, never a single segment.
   */
  onChange: (segments: MuteWheelSegment[]) => void;
}

/**
 * The rest object holds just style and demute, which every row gets by spreading.
 */
function SegmentList({ title, lede, segments, onChange, ...look }: SegmentListProps) {
  const t = useT();
  // Worked out over the whole list, and matched to the rows by index.
  const odds = segmentOdds(segments);

  function add(): void {
    // Continues from the last segment: after 60 comes 75, and an empty list starts at 15. Near the
    // top the value stops at the maximum, so further additions repeat it.
    const seconds = Math.min(LIMITS.segmentSeconds.max, (segments.at(-1)?.seconds ?? 0) + 15);
    // The blank label leaves the naming to segmentLabel, the null colour means the palette
    // decides, and the weight of 1 is above 0, so the new row isn't dimmed.
    onChange([...segments, { id: freshId('s'), label: '', seconds, weight: 1, color: null }]);
  }

  // Rows are keyed by id, not index, so an input keeps its focus and state when its segment moves.
  // The edits use with and toSpliced, which copy, because the array belongs to the config and
  // mustn't be changed in place. The buttons respect the ends: of three segments, the first can't
  // go up and the third can't go down. The warning shows only when no weight is above 0, as a few
  // segments at 0 are allowed.
  return (
    <Section
      title={title}
      count={`${segments.length}/${LIMITS.segments.max}`}
      note={lede}
      action={
        <Button
          size="small"
          icon={<PopIcon name="plus" />}
          disabled={segments.length >= LIMITS.segments.max}
          onClick={add}
        >
          {t('Add segment')}
        </Button>
      }
    >
      <div className={styles.table}>
        <div className={styles.heads} aria-hidden>
          <span>{t('Shown as')}</span>
          <span>{t('Seconds')}</span>
          <span>{t('Odds')}</span>
        </div>
        <ol aria-label={title}>
          {segments.map((segment, index) => (
            <SegmentRow
              key={segment.id}
              {...look}
              segment={segment}
              index={index}
              odds={odds[index] ?? 0}
              onChange={(change) => onChange(segments.with(index, { ...segment, ...change }))}
            >
              <RowButton
                label={t('Move up')}
                icon={chevronUp}
                isOffered={index > 0}
                onClick={() => onChange(moveItem(segments, index, -1))}
              />
              <RowButton
                label={t('Move down')}
                icon={chevronDown}
                isOffered={index < segments.length - 1}
                onClick={() => onChange(moveItem(segments, index, 1))}
              />
              <RowButton
                label={t('Remove segment')}
                icon={x}
                isOffered={segments.length > LIMITS.segments.min}
                onClick={() => onChange(segments.toSpliced(index, 1))}
              />
            </SegmentRow>
          ))}
        </ol>
      </div>
      {segments.every(({ weight }) => weight <= 0) && (
        <SmallPrint tone="warn">
          {t('Give at least one segment odds above 0 so the wheel can land.')}
        </SmallPrint>
      )}
    </Section>
  );
}

interface SegmentProps extends WheelLook {
  segment: MuteWheelSegment;
  index: number;
  /**
   * Takes only the fields that changed. The list merges them into the segment at this index.
   */
  onChange: (change: Partial<MuteWheelSegment>) => void;
}

/**
 * The odds and the buttons are split off, and the remaining props are exactly what Swatch takes.
 */
function SegmentRow({ odds, children, ...props }: SegmentProps & { odds: number; children: ReactNode }) {
  const t = useT();
  const { style, demute, segment, onChange } = props;
  // The placeholder is computed as if the label were blank, so it shows the text that a blank
  // label gives. An emptied number field stores 0, and a weight of 0 dims the row but keeps it in
  // the list.
  return (
    <li className={styles.row} data-dimmed={segment.weight <= 0}>
      <Swatch {...props} />
      <TextInput
        label={t('Shown as')}
        maxLength={LIMITS.segmentLabel}
        placeholder={segmentLabel({ ...segment, label: '' }, demute, style.text.nothingLabel)}
        value={segment.label}
        onChange={(label) => onChange({ label })}
      />
      <NumberInput
        label={t('Seconds')}
        {...LIMITS.segmentSeconds}
        value={segment.seconds}
        onChange={(seconds) => onChange({ seconds })}
        onEmpty={() => onChange({ seconds: 0 })}
      />
      <div title={t('Higher numbers land more often.')}>
        <NumberInput
          label={t('Weight')}
          {...LIMITS.weight}
          value={segment.weight}
          onChange={(weight) => onChange({ weight })}
          onEmpty={() => onChange({ weight: 0 })}
        />
      </div>
      <small>{formatOdds(odds)}</small>
      <div className={styles.buttons}>{children}</div>
    </li>
  );
}

/** The colour that the stage paints: the theme's, the streamer's own, or none on the pill. */
function Swatch({ style, demute, segment, index, onChange }: SegmentProps) {
  const t = useT();
  // Colours repeat when there are more segments than palette entries: with 5 colours, index 7
  // takes entry 2. An empty palette makes the index NaN, finds nothing and gives the fallback.
  const colorIn = (palette: readonly string[]) => palette[index % palette.length] ?? FALLBACK_SEGMENT_COLOR;
  // The empty span holds the swatch's place, so the row has the same number of children in every
  // design.
  if (style.design === 'mini-pill') return <span />;
  // Here the theme sets the colours, so the swatch is a labelled picture and not a picker. A
  // colour stored on the segment is left alone and shows again under a design that uses it.
  if (isMuteWheelLuckyDesign(style.design)) {
    const background = colorIn(muteWheelLuckyPalette(style.theme, demute));
    const label = t('Theme colour');
    return (
      <span className={styles.swatch} role="img" aria-label={label} title={label} style={{ background }} />
    );
  }
  // A segment without its own colour takes the palette's by position, so moving it can change its
  // colour. Once picked, a colour is stored on the segment and moves with it.
  return (
    <ColorPick
      compact
      label={t('Segment colour')}
      value={segment.color ?? colorIn(demute ? style.colors.demuteSegments : style.colors.segments)}
      onChange={(color) => onChange({ color })}
    />
  );
}

interface RowButtonProps {
  label: string;
  icon: Drawing;
  /**
   * False at the end of the list that the button points to and, for removal, once the list is down
   * to its minimum. The button then stays in place without a click handler.
   */
  isOffered: boolean;
  onClick: () => void;
}

/**
 * Never `disabled`: a row that is moved to the end of the list keeps the focus. A second quick press would hit the row
 * that has taken its place.
 */
const RowButton = ({ label, icon, isOffered, onClick }: RowButtonProps) => (
  <IconButton
    label={label}
    look="ghost"
    size="small"
    aria-disabled={!isOffered}
    onClick={isOffered ? singlePress(onClick) : undefined}
  >
    <Glyph drawing={icon} size={16} />
  </IconButton>
);
