/*
 * Puts together the panel for the banner's look, from background or vertical settings down to the
 * fine-tuning. The parent owns the style and passes it in; the blocks send patches back through
 * `onStyle`. The layout decides which block comes first, and the height of the window decides
 * where the text controls go. Effects have a button that asks the parent to play them on the
 * preview.
 */
import { Button } from '#launcher/kit/button.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useMediaQuery } from '#scenes/common/use-media-query.ts';
import { cx } from '#shared/cx.ts';
import parts from '../parts.module.css';
import { BneIcon, Scope } from '../parts.tsx';
import { BackgroundBlock } from './background-block.tsx';
import { FineTune } from './fine-tune.tsx';
import styles from './look.module.css';
import type { LookControls, PreviewedControls } from './look-controls.ts';
import { Block, ReducedMotionNote, TextControls } from './look-parts.tsx';
import { VerticalBlock } from './vertical-block.tsx';

/**
 * The two settings are independent: the gift effect can be off while the likes heart still pulses,
 * and either one is enough to bring up the note on reduced motion.
 */
function EffectBlock({
  style: { triggerEffect, likePulse },
  onStyle,
  disabled,
  onTry,
}: LookControls & { onTry: () => void }) {
  const t = useT();
  // Depends on the gift effect alone. With it off there is nothing to play, even if the heart
  // pulses; and `disabled` does not count, since trying an effect saves nothing.
  const tryIt = (
    <Button
      look="link"
      size="small"
      icon={<BneIcon name="play" />}
      title={t("Plays it on the preview's first card")}
      disabled={triggerEffect === 'none'}
      onClick={onTry}
    >
      {t('Try it')}
    </Button>
  );
  return (
    <Block title={t('When a gift is sent')} side={tryIt}>
      <Segmented
        label={t('When a gift is sent')}
        size="small"
        options={[
          { value: 'pulse', label: t('Pulse') },
          { value: 'glow', label: t('Glow') },
          { value: 'none', label: t('Off') },
        ]}
        value={triggerEffect}
        disabled={disabled}
        onChange={(effect) => onStyle({ triggerEffect: effect })}
      />
      <Switch
        label={t('Pulse the likes heart')}
        on={likePulse}
        disabled={disabled}
        onChange={(on) => onStyle({ likePulse: on })}
      />
      {(triggerEffect !== 'none' || likePulse) && <ReducedMotionNote />}
    </Block>
  );
}

interface Props extends PreviewedControls {
  /** Under a tab, which shows the name. */
  isNarrow: boolean;
  /**
   * Held by the parent and passed through to `FineTune`, so this panel does not decide whether
   * that section is open.
   */
  tuneOpen: boolean;
  onTune: (isOpen: boolean) => void;
  onTryEffect: () => void;
}

/**
 * `onPreview` is taken out of the rest, so `look` holds just the style, its setter and `disabled`.
 * Only the background block previews on hover and is handed `onPreview` separately.
 */
export function LookPanel({ isNarrow, tuneOpen, onTune, onTryEffect, onPreview, ...look }: Props) {
  const { style, onStyle, disabled } = look;
  const t = useT();
  // The text controls appear exactly once. In a window 761 px high they have their own block here;
  // at 760 px the query matches, the block goes and `hasText` moves them into `FineTune`, where
  // they are seen only while it is open.
  const isShort = useMediaQuery('(max-height: 760px)');
  return (
    <section className={cx(parts.panel, styles.look)} aria-label={t('Look')}>
      <header>
        <h2 className={cx(isNarrow && 'visually-hidden')}>{t('Look')}</h2>
        <Scope icon="globe" text={t('Same for all your games')} />
      </header>
      <div className={cx(parts.scroller, styles.body)}>
        {style.layout === 'vertical' ? (
          <VerticalBlock {...look} />
        ) : (
          <BackgroundBlock {...look} onPreview={onPreview} />
        )}
        {!isShort && (
          <Block title={t('Text')}>
            <TextControls {...look} />
          </Block>
        )}
        <Block title={t('On each card')}>
          <Switch
            label={t('Show gift name')}
            on={style.showGiftName}
            disabled={disabled}
            onChange={(showGiftName) => onStyle({ showGiftName })}
          />
          <Switch
            label={t('Show coin value')}
            on={style.showCoinValue}
            disabled={disabled}
            onChange={(showCoinValue) => onStyle({ showCoinValue })}
          />
        </Block>
        <EffectBlock {...look} onTry={onTryEffect} />
        <FineTune {...look} isOpen={tuneOpen} onToggle={onTune} hasText={isShort} />
      </div>
    </section>
  );
}
