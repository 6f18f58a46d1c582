/*
 * Draws a row's controls: the switch, the test button, the copy and the delete. Nothing is changed
 * here: each click hands the mapping to a callback in `actions`, and the outcome comes back as new
 * props. The test button shows the first of these that applies: the countdown's seconds, a running
 * test, the last result, its idle label.
 */
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { PlayGlyph, QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { MappingRowProps } from './mapping-row.tsx';
import styles from './row-actions.module.css';

interface Props extends MappingRowProps {
  /** The gift event's accessible name. */
  name: string;
  /**
   * The test button is disabled without one.
   */
  hasEvent: boolean;
  /**
   * Blocks testing, copying and switching on. Deleting and switching off still work.
   */
  isUnavailable: boolean;
}

export function RowActions(props: Props) {
  const { mapping, name, isUnavailable, actions } = props;
  const t = useT();
  const { enabled } = mapping;
  const unavailable = t('Unavailable in your country');
  // An unavailable event that is on can still be switched off, but one that is off can't be
  // switched on.
  const isStuck = isUnavailable && !enabled;
  return (
    <div className={styles.actions}>
      <span title={isStuck ? unavailable : enabled ? t('Disable') : t('Enable')}>
        <Toggle
          label={t('Enabled: {name}', { name })}
          on={enabled}
          disabled={isStuck}
          onChange={() => actions.toggle(mapping)}
        />
      </span>
      <TestButton {...props} />
      <button
        type="button"
        className={styles.icon}
        aria-label={t('Duplicate {name}', { name })}
        title={isUnavailable ? unavailable : t('Duplicate')}
        disabled={isUnavailable}
        onClick={() => actions.duplicate(mapping)}
      >
        <QgIcon name="copy" />
      </button>
      <button
        type="button"
        className={styles.icon}
        aria-label={t('Delete {name}', { name })}
        title={t('Delete')}
        onClick={() => actions.askDelete(mapping)}
      >
        <QgIcon name="trash" />
      </button>
    </div>
  );
}

/**
 * The first match wins, so a countdown's "Cancel" goes before "Stop". It names what a click does
 * now, and is the tooltip as long as there is no result.
 */
function useTestLabel({ hasEvent, countdown, isKeyboard, test }: Props): string {
  const t = useT();
  if (!hasEvent) return t('No event selected');
  if (countdown !== null) return t('Cancel countdown');
  if (test?.loading) return t('Stop');
  return isKeyboard ? t('Test (5s countdown lets you alt-tab into the game)') : t('Test');
}

function TestButton(props: Props) {
  const { mapping, name, test, countdown, isOtherCounting, hasEvent, isUnavailable, actions } = props;
  const t = useT();
  const label = useTestLabel(props);
  // A countdown hides the previous result, or its colour and its tooltip would stay while the
  // seconds run.
  const result = countdown === null ? test?.result : null;
  const isGood = result?.startsWith('✓');
  // The first character is the mark. "✓ Queued" is shown as "Queued"; "✗ Timed out" is shown as
  // "Failed", with "Timed out" in the tooltip.
  const message = result?.slice(1).trim();
  const outcome = isGood ? message : t('Failed');

  function content() {
    if (countdown !== null) return countdown;
    if (test?.loading) return '…';
    if (!result)
      return (
        <>
          <PlayGlyph />
          <span className="ellipsis">{t('Test')}</span>
        </>
      );
    return (
      <>
        {isGood ? <QlIcon name="check" size={15} /> : <QgIcon name="x" size={15} />}
        <span className="ellipsis">{outcome}</span>
      </>
    );
  }
  return (
    <button
      type="button"
      className={cx(
        styles.test,
        countdown !== null && styles.counting,
        result && (isGood ? styles.good : styles.failed),
      )}
      aria-label={`${result ? outcome : label}: ${name}`}
      title={message ?? label}
      disabled={isUnavailable || !hasEvent || isOtherCounting}
      onClick={() => actions.test(mapping)}
    >
      {content()}
    </button>
  );
}
