/*
 * The cards beside the like-goal form: a preview of the bar, the list of coming goals and a short
 * explanation. The preview and the goals are worked out from the draft config on each render, so
 * they follow unsaved edits. The bar and the goal math come from the scene's own modules, so the
 * preview is drawn by the same component. The only state here is how full the preview bar is.
 */
import { useState } from 'react';
import { useLiveCapabilities } from '#launcher/data/live-capabilities.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import { LikesGoalBar } from '#scenes/likes-goal/bar.tsx';
import { goalMilestones, progressToFirstGoal } from '#scenes/likes-goal/goals.ts';
import { OverlayFrame } from '#scenes/overlays/overlay-frame.tsx';
import type { LikesGoalConfig } from '#shared/rules/likes-goal.ts';
import { OvlIcon } from '../icons.tsx';
import styles from './likes-goal.module.css';

/**
 * Quick picks beside the slider, in percent. The starting fill of 67 isn't one of them.
 */
const FILLS = [0, 25, 50, 75, 100];

interface PreviewProps {
  config: LikesGoalConfig;
  celebrateKey: number;
  onCelebrate: () => void;
}

export function LivePreview({ config, celebrateKey, onCelebrate }: PreviewProps) {
  const t = useT();
  // Belongs to the preview alone and never reaches the config, so moving the slider changes no
  // setting.
  const [percent, setPercent] = useState(67);
  const fillLabel = t('Preview fill — {percent}%', { percent });
  const fills = FILLS.map((value) => ({ value, label: t('{value}%', { value }) }));
  // The slider works in percent and the progress in fractions, so 67 goes in as 0.67 of the first
  // goal. The stage is hidden from screen readers, as the fill is already given in the field's
  // label. Playing is disabled while celebrations are off, and the button's title then says what
  // to enable.
  return (
    <Card title={t('Live preview')}>
      <div className={styles.stage} aria-hidden>
        <OverlayFrame type="like_goal">
          <LikesGoalBar
            config={config}
            progress={progressToFirstGoal(config, percent / 100)}
            celebrateKey={celebrateKey}
          />
        </OverlayFrame>
      </div>
      <Field label={fillLabel}>
        <Range value={percent} onChange={setPercent} />
        <Chips label={fillLabel} options={fills} value={percent} onChange={setPercent} />
      </Field>
      <Button
        size="small"
        icon={<OvlIcon name="play" />}
        disabled={!config.celebrateOnGoal}
        title={
          config.celebrateOnGoal
            ? t('Preview the goal-hit pulse')
            : t("Enable 'Celebrate' to preview the pulse")
        }
        onClick={onCelebrate}
      >
        {t('Play celebrate')}
      </Button>
    </Card>
  );
}

export function Milestones({ config }: { config: LikesGoalConfig }) {
  const t = useT();
  const format = useNumberFormat();
  // The list index starts at 0, so the first total is labelled "Goal 1". Each total is also its
  // row's key, so the totals must differ from one another.
  return (
    <Card title={t('Goal milestones')}>
      <dl className={styles.milestones}>
        {goalMilestones(config).map((total, index) => (
          <div key={total}>
            <dt>{t('Goal {n}', { n: index + 1 })}</dt>
            <dd>{t('{count} likes', { count: format(total) })}</dd>
          </div>
        ))}
      </dl>
      <SmallPrint>{t('Cumulative room likes to reach each goal.')}</SmallPrint>
    </Card>
  );
}

export function HowItWorks() {
  const t = useT();
  const { roomLikeTotal } = useLiveCapabilities();
  // The tokens stand in quoted strings because bare braces in JSX would be read as code, and they
  // stay outside t so that no translation can change them. The sentence on TikTok's room total
  // appears only where the live connection reports such a total.
  return (
    <Card title={t('How it works')}>
      <div className={styles.explanation}>
        <p>
          <b>{'{current}'}</b> {t('= total likes in the room')} · <b>{'{target}'}</b> {t('= next goal')} ·{' '}
          <b>{'{percent}'}</b> {t('= bar fill')}
        </p>
        <p>{t('The bar fills toward each goal, then escalates to a bigger one.')}</p>
        {roomLikeTotal && (
          <p>{t("Likes come from TikTok's room total — private-account likes count too.")}</p>
        )}
        <p>
          {t(
            "Enable the trigger to fire a game command on each goal — it only fires while you're live with the chosen game.",
          )}
        </p>
      </div>
    </Card>
  );
}
