/*
 * Edits one goal's rule: its number, its label and what happens once it is reached. The fields
 * read the rule through ruleOf, which falls back to the overlay's default config, and send small
 * patches to onChange. No copy of the rule is kept here, so an edit shows up when the caller
 * passes a new shown. The label's hint previews the finished words, and the outcome tiles preview
 * the goals that would follow.
 */
import type { ReactNode } from 'react';
import { Fragment, useId } from 'react';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { NumberInput, Stepper } from '#launcher/kit/fields/number-input.tsx';
import tiles from '#launcher/kit/fields/radio-tiles.module.css';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { LikeGoalDefaultConfig, LikeGoalRule } from '#shared/stream-overlays/goal.ts';
import { DEFAULT_LIKE_GOAL_TEMPLATE } from '#shared/stream-overlays/goal.ts';
import { likeGoalLadder } from '#shared/stream-overlays/goal-ladder.ts';
import { GOAL_QUICK_PICKS, LIKE_GOAL_LIMITS as LIMITS } from '#shared/stream-overlays/limits.ts';
import { GOAL_METRIC } from '#shared/stream-overlays/types.ts';
import { renderLikeGoalWords } from '#shared/stream-overlays/words.ts';
import { CountedText, LabelWith } from '../editor/fields.tsx';
import { goalStep, shortCount } from '../goal-editing.ts';
import type { OvlIconName } from '../icons.tsx';
import { OvlIcon } from '../icons.tsx';
import styles from './goal.module.css';
import { goalWords } from './goal-words.ts';
import type { ShownGoal } from './use-goal-preview.ts';
import { ruleOf, useGoalPreview } from './use-goal-preview.ts';

interface Props {
  shown: ShownGoal;
  /**
   * Gets just the changed fields, so one editor can serve both a game's own goal and the goal for
   * other games; the caller merges the patch.
   */
  onChange: (patch: Partial<LikeGoalDefaultConfig>) => void;
}

/** Typed numbers count on Enter or on leaving: on a live stream, the 5 of 5000 would fire the goal's event. */
export function RuleEditor({ shown, onChange }: Props) {
  const t = useT();
  const { type } = shown.overlay;
  const { goal, label } = ruleOf(shown);
  // Shared by the stepper and the quick picks. The patch leaves addAmount alone, so a null amount
  // keeps following the goal, while a stored one stays as it was.
  const setGoal = (next: number) => onChange({ goal: next });
  return (
    <>
      <Field label={t('Goal')}>
        <Stepper
          commitOnLeave
          {...LIMITS.goal}
          suffix={t(goalWords(type).unit)}
          lessLabel={t('Lower goal')}
          moreLabel={t('Higher goal')}
          nextValue={(from, direction) => from + direction * goalStep(from)}
          value={goal}
          onChange={setGoal}
        />
        <Chips
          label={t('Goal')}
          options={GOAL_QUICK_PICKS[GOAL_METRIC[type]].map((value) => ({ value, label: shortCount(value) }))}
          value={goal}
          onChange={setGoal}
        />
      </Field>
      <CountedText
        label={<LabelWith label={t('Label')}>{t('the label tag')}</LabelWith>}
        hint={<ShowsAs shown={shown} />}
        maxLength={LIMITS.labelMaxLength}
        value={label}
        onChange={(text) => onChange({ label: text })}
      />
      <WhenReached shown={shown} onChange={onChange} />
    </>
  );
}

/**
 * A component of its own because useGoalPreview subscribes to the live count: a new count then
 * redraws this hint and not the inputs around it.
 */
function ShowsAs({ shown }: Pick<Props, 'shown'>): ReactNode {
  const t = useT();
  const words = renderLikeGoalWords(
    DEFAULT_LIKE_GOAL_TEMPLATE,
    useGoalPreview(shown).content.state,
    useLocale(),
  );
  // A field's hint is a live region, which would read out every like.
  return <span aria-live="off">{rich(t('Shows as {words}'), { words: <b>{words}</b> })}</span>;
}

function WhenReached({ shown, onChange }: Props) {
  const t = useT();
  const format = useNumberFormat();
  // Makes the radio name and the input ids unique on the page, so two mounted editors can't
  // uncheck each other's choice.
  const group = useId();
  const rule = ruleOf(shown);

  // Builds one radio tile. The outcome stays outside the label, so the radio is named by its title
  // alone and the amount input isn't nested in another control's label.
  const choice = (
    onComplete: LikeGoalRule['onComplete'],
    icon: OvlIconName,
    title: string,
    outcome: ReactNode,
  ) => (
    <div className={cx(tiles.tile, styles.choice)}>
      <input
        type="radio"
        id={`${group}-${onComplete}`}
        name={group}
        checked={rule.onComplete === onComplete}
        onChange={() => onChange({ onComplete })}
      />
      <label htmlFor={`${group}-${onComplete}`}>
        <OvlIcon name={icon} />
        {title}
      </label>
      <div className={styles.outcome}>{outcome}</div>
    </div>
  );
  // A null addAmount means "as much as the goal". With a goal of 500 and null, the input shows
  // 500; typing 200 stores 200, while typing 500 or emptying the input stores null again, and the
  // amount then follows later changes of the goal.
  const addAmount = (
    <div className={styles.amount}>
      +
      <NumberInput
        commitOnLeave
        {...LIMITS.addAmount}
        label={t(goalWords(shown.overlay.type).addEach)}
        id={`${group}-amount`}
        value={rule.addAmount ?? rule.goal}
        onChange={(amount) => onChange({ addAmount: amount === rule.goal ? null : amount })}
        onEmpty={() => onChange({ addAmount: null })}
      />
      <span>{t('each time')}</span>
    </div>
  );

  // The ladders override onComplete in a copy of the rule, so a tile previews its own outcome
  // whichever one is chosen. The amount input replaces the ladder just while 'add' is chosen,
  // which keeps an edit of the amount from touching an outcome that isn't in use.
  return (
    <Field label={t("When it's reached")}>
      <div role="radiogroup" aria-label={t("When it's reached")} className={styles.choices}>
        {choice(
          'stop',
          'stop',
          t('Stop'),
          <span>{rich(t('Stays full at {goal}'), { goal: <b>{format(rule.goal)}</b> })}</span>,
        )}
        {choice(
          'add',
          'plus',
          t('Add more'),
          rule.onComplete === 'add' ? addAmount : <Ladder rule={{ ...rule, onComplete: 'add' }} />,
        )}
        {choice('double', 'x2', t('Double it'), <Ladder rule={{ ...rule, onComplete: 'double' }} />)}
      </div>
    </Field>
  );
}

/**
 * Draws the goals from likeGoalLadder in order, with an arrow before all but the first. The goal
 * itself is the React key, so the numbers within one ladder have to differ.
 */
function Ladder({ rule }: { rule: LikeGoalRule }) {
  const format = useNumberFormat(100_000);
  return likeGoalLadder(rule).map((goal, step) => (
    <Fragment key={goal}>
      {step > 0 && <OvlIcon name="right" size={11} />}
      <b>{format(goal)}</b>
    </Fragment>
  ));
}
