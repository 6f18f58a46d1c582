/*
 * Fills the preview bar with the controls that suit the layout. Two kinds of state meet here: page
 * and pause belong to the preview and go through `paging`, while card counts, page time and scroll
 * speed are style fields and go out through `onStyle` as patches of one field. The carousel gets a
 * speed control, and the other layouts get a page turner and steppers.
 */
import { useState } from 'react';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Step } from '#launcher/kit/fields/step.tsx';
import { SLOT_MARK, withSlot } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { textKey } from '#shared/text-key.ts';
import type { LookControls } from '../look/look-controls.ts';
import type { Preview } from '../model/use-preview.ts';
import { BneIcon } from '../parts.tsx';
import styles from './preview-bar.module.css';

/**
 * At most eight dots are drawn, whatever the number of pages. The written position beside them
 * covers the rest.
 */
const PAGE_DOTS = [...Array(8).keys()];

/** Seconds in which the row moves by the canvas's width. */
const SPEED = { min: 4, max: 60 };
/**
 * A speed counts as a preset only when it is equal to one: 18 shows as Medium, 17 as Custom. Keep
 * the values distinct and within `SPEED`, because they also identify the options and the slider
 * has to be able to show them.
 */
const SPEED_PRESETS = [
  { seconds: 30, name: textKey('Slow') },
  { seconds: 18, name: textKey('Medium') },
  { seconds: 8, name: textKey('Fast') },
];
/** Between seconds and the slider's position, either way: right is faster. */
const mirrored = (value: number) => SPEED.min + SPEED.max - value;

/**
 * `field` names the style key that is both read for the value and written in the patch. `as const`
 * keeps it a literal type, so `style[field]` stays typed.
 */
const PER_SIDE = {
  field: 'verticalCardsPerSide',
  min: 2,
  max: 8,
  label: textKey('{count} per side'),
  fewer: textKey('Fewer per side'),
  more: textKey('More per side'),
  hint: textKey('Cards down each side on one page'),
} as const;
const PER_PAGE = {
  field: 'sceneCardsPerScene',
  min: 4,
  max: 6,
  label: textKey('{count} per page'),
  fewer: textKey('Fewer per page'),
  more: textKey('More per page'),
  hint: textKey('Cards shown together on one page'),
} as const;

function PageTurner({ page, pages, onPage }: Preview['paging']) {
  const t = useT();
  // Adding `pages` before the remainder keeps a step back from going negative: from page 0 of 3,
  // (0 - 1 + 3) % 3 is 2, and a step forward from page 2 gives 0. With no pages the button is
  // disabled, so there is no remainder by zero.
  const arrow = (label: string, icon: 'left' | 'right', step: number) => (
    <IconButton
      label={label}
      look="ghost"
      size="small"
      disabled={pages < 2}
      onClick={() => onPage((page + step + pages) % pages)}
    >
      <BneIcon name={icon} />
    </IconButton>
  );
  return (
    <div className={styles.pages}>
      {arrow(t('Previous page'), 'left', -1)}
      <span className={styles.position}>
        <span aria-live="polite">{t('Page {page} of {total}', { page: page + 1, total: pages })}</span>
        <span className={styles.dots} aria-hidden>
          {PAGE_DOTS.slice(0, pages).map((dot) => (
            <i key={dot} data-current={dot === page || undefined} />
          ))}
        </span>
      </span>
      {arrow(t('Next page'), 'right', 1)}
    </div>
  );
}

function PauseButton({ paused, onTogglePause }: Preview['paging']) {
  const t = useT();
  const label = paused ? t('Play preview') : t('Pause preview');
  return (
    <Button
      look="ghost"
      size="small"
      className={styles.pause}
      icon={<BneIcon name={paused ? 'play' : 'pause'} />}
      aria-label={label}
      aria-pressed={paused}
      title={t('Pauses this preview only. Your banner on stream keeps going.')}
      onClick={onTogglePause}
    >
      <span>{label}</span>
    </Button>
  );
}

function PageSteps({ style, onStyle, disabled }: LookControls) {
  const t = useT();
  // The carousel doesn't get here, because `Player` gives it `CarouselSpeed`. Another layout added
  // later would fall to the per-page count.
  const { field, min, max, label, fewer, more, hint } = style.layout === 'vertical' ? PER_SIDE : PER_PAGE;
  const forAll = t('Same for all your games');
  // The label is translated with a mark in place of the number, and `withSlot` puts the bold
  // number there, so each language can place it where it belongs.
  return (
    <>
      <Step
        {...{ min, max, disabled }}
        value={style[field]}
        onChange={(count) => onStyle({ [field]: count })}
        fewer={t(fewer)}
        more={t(more)}
        title={`${forAll} · ${t(hint)}`}
      >
        {withSlot(t(label, { count: SLOT_MARK }), <b>{style[field]}</b>)}
      </Step>
      <Step
        min={3}
        max={30}
        disabled={disabled}
        value={style.sceneDuration}
        onChange={(sceneDuration) => onStyle({ sceneDuration })}
        fewer={t('Shorter')}
        more={t('Longer')}
        title={`${forAll} · ${t('How long each page stays')}`}
      >
        {withSlot(t('{seconds} s each', { seconds: SLOT_MARK }), <b>{style.sceneDuration}</b>)}
      </Step>
    </>
  );
}

function CarouselSpeed({ style: { carouselSpeed: seconds }, onStyle, disabled }: LookControls) {
  const t = useT();
  // The seconds alone can't tell that Custom was chosen: at 18 s the control would jump straight
  // back to Medium.
  const [isPicked, setPicked] = useState(false);
  const isCustom = isPicked || !SPEED_PRESETS.some((preset) => preset.seconds === seconds);
  const perLoop = t('{seconds} s per loop', { seconds });
  return (
    <>
      <span className={styles.word}>{t('Speed')}</span>
      <div className={styles.speeds} title={`${t('Same for all your games')} · ${perLoop}`}>
        <Segmented<number | 'custom'>
          label={t('Scroll speed')}
          size="small"
          options={[
            ...SPEED_PRESETS.map((preset) => ({ value: preset.seconds, label: t(preset.name) })),
            { value: 'custom', label: t('Custom') },
          ]}
          value={isCustom ? 'custom' : seconds}
          disabled={disabled}
          onChange={(choice) => {
            // Choosing Custom only opens the slider and changes no style. A preset closes the
            // slider and sets its speed.
            setPicked(choice === 'custom');
            if (choice !== 'custom') onStyle({ carouselSpeed: choice });
          }}
        />
      </div>
      {isCustom && (
        <div className={styles.slider}>
          <Range
            {...SPEED}
            label={t('Scroll speed, right is faster')}
            value={mirrored(seconds)}
            valueText={perLoop}
            disabled={disabled}
            onChange={(position) => {
              // The slider must stay while it passes a preset.
              setPicked(true);
              // The same function converts both ways: position 56 gives 4 + 60 - 56 = 8 seconds,
              // and 8 seconds puts the slider at 56 again.
              onStyle({ carouselSpeed: mirrored(position) });
            }}
          >
            {t('{seconds} s', { seconds })}
          </Range>
        </div>
      )}
    </>
  );
}

/** The preview's own paging and pause, and the layout's timing, which is saved. */
export function Player({
  paging,
  hasCards,
  ...look
}: LookControls & { paging: Preview['paging']; hasCards: boolean }) {
  // Without cards there is nothing to turn or pause, but the timing can still be set.
  const isCarousel = look.style.layout === 'carousel';
  return (
    <>
      {hasCards && (
        <>
          {!isCarousel && <PageTurner {...paging} />}
          <PauseButton {...paging} />
          <i className={styles.rule} />
        </>
      )}
      {isCarousel ? <CarouselSpeed {...look} /> : <PageSteps {...look} />}
    </>
  );
}
