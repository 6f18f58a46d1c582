/*
 * Draws a list of rules as a table, with the parts that soundboard and jumpscare rows have in
 * common. RuleList supplies the column heads and the box that holds the rows. RuleRow goes from
 * the trigger through the caller's effect pills to the actions, and RuleTrigger works out the
 * words and price for the trigger. Rows change no rule themselves: the switch calls update and
 * waits for it, and the other buttons hand the rule to callbacks.
 */
import type { CSSProperties, ReactNode } from 'react';
import { useRef, useState } from 'react';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { priceText, Unit } from '#launcher/features/pickers/gifts/price.tsx';
import { coinRangeShort } from '#launcher/features/rules/coin-range.ts';
import { TriggerPill } from '#launcher/features/rules/rule-pill.tsx';
import { Wire } from '#launcher/features/rules/wire.tsx';
import { IconButton } from '#launcher/kit/button.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { useScrollToNewRows } from '#launcher/kit/lists/use-scroll-to-row.ts';
import { useWholeRows } from '#launcher/kit/lists/use-whole-rows.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import { useMediaQuery } from '#scenes/common/use-media-query.ts';
import type { Rule } from '../model/rules.ts';
import { giftOf, giftsInRange, isGiftGone, rangeOf } from '../model/rules.ts';
import type { Catalog } from '../model/use-page-data.ts';
import { mappingName, TRIGGER_LABELS } from '../model/words.ts';
import { SIcon } from '../parts.tsx';
import styles from './panel.module.css';

/** In a narrow window long names take a line more. */
const ROWS = { ofTwoLines: { min: 50, max: 58 }, ofThreeLines: { min: 58, max: 64 } };

/** `heads` name the columns after the wire; `action` names the button beside the switch. */
export function RuleList({
  rules,
  heads,
  action,
  children,
}: {
  rules: readonly Rule[];
  /**
   * Each text is also the React key of its column, so no two may be equal. Their number goes to
   * the stylesheet as data-effects.
   */
  heads: string[];
  action: string;
  children: ReactNode;
}) {
  const t = useT();
  const box = useRef<HTMLDivElement>(null);
  const list = useRef<HTMLUListElement>(null);
  // A window of exactly 1400px already counts as narrow, which moves the row bounds from 50–58 to
  // 58–64 pixels. The lower bound also reaches the stylesheet as --least-row.
  const rows = useMediaQuery('(width <= 1400px)') ? ROWS.ofThreeLines : ROWS.ofTwoLines;
  useWholeRows(box, list, rows);
  useScrollToNewRows(list, rules);
  return (
    <div className={styles.table} data-effects={heads.length}>
      <div className={styles.columns} aria-hidden>
        <span className="ellipsis">{t('When viewers send')}</span>
        <span />
        {heads.map((head) => (
          <span key={head} className="ellipsis">
            {head}
          </span>
        ))}
        <span className={styles.actionHeads}>
          <span>{t('On')}</span>
          <span>{action}</span>
        </span>
      </div>
      <div ref={box} className={styles.rows} style={{ '--least-row': `${rows.min}px` } as CSSProperties}>
        <ul ref={list}>{children}</ul>
      </div>
    </div>
  );
}

export interface RowProps<R extends Rule> {
  rule: R;
  catalog: Catalog;
  /**
   * The promise must settle when the write is done, as the row's switch stays disabled until then.
   */
  update: (change: { id: string; enabled: boolean }) => Promise<unknown>;
  onEdit: (rule: R) => void;
  onDelete: (rule: R) => void;
}

/** From the trigger to its effects (the children), then the actions. */
export function RuleRow<R extends Rule>(props: RowProps<R> & { tryButton: ReactNode; children: ReactNode }) {
  const { rule, catalog, update, onEdit, onDelete, tryButton, children } = props;
  const t = useT();
  // Belongs to one row, so a slow write locks that switch and leaves the others usable.
  const [isSwitching, setSwitching] = useState(false);
  const name = mappingName(rule, catalog.giftMap);

  // Locks the switch, waits for the write, then unlocks it. The catch has to sit on the awaited
  // call: it reports a failure and lets the last line run, where a rejection would otherwise leave
  // the switch disabled. The position shown is rule.enabled throughout, so a failed write needs no
  // undoing here.
  async function toggle(enabled: boolean): Promise<void> {
    setSwitching(true);
    await update({ id: rule.id, enabled }).catch(notifyFailure);
    setSwitching(false);
  }

  return (
    <li className={styles.row}>
      <RuleTrigger rule={rule} name={name} catalog={catalog} />
      <Wire on={rule.enabled} />
      {children}
      <span className={styles.actions}>
        <Toggle
          label={rule.enabled ? t('Disable {name}', { name }) : t('Enable {name}', { name })}
          on={rule.enabled}
          disabled={isSwitching}
          onChange={toggle}
        />
        {tryButton}
        <IconButton label={t('Edit {name}', { name })} look="ghost" size="small" onClick={() => onEdit(rule)}>
          <SIcon name="edit" size={16} />
        </IconButton>
        <IconButton
          label={t('Delete {name}', { name })}
          look="ghost"
          size="small"
          className={styles.danger}
          onClick={() => onDelete(rule)}
        >
          <SIcon name="trash" size={16} />
        </IconButton>
      </span>
    </li>
  );
}

function RuleTrigger({
  rule,
  name,
  catalog: { gifts, giftMap, platform },
}: {
  rule: Rule;
  name: string;
  catalog: Catalog;
}) {
  const t = useT();
  const { trigger } = rule;
  // Can be missing, as some triggers name no single gift. The code below then goes by the trigger
  // alone.
  const gift = giftOf(rule, giftMap);
  // Covers a gift that is listed but marked unavailable, and one that isGiftGone reports for this
  // rule.
  const unavailable = gift?.availability === 'unavailable' || isGiftGone(rule, giftMap);

  // The order matters. Unavailability comes first and hides the price. A known gift comes before
  // the check for 'gift', or a rule for one gift would read as "every gift". What is left at the
  // end is gift_value, which counts the gifts in its range: 12 matches give "By coin value · 12
  // gifts".
  function meta(): ReactNode {
    if (unavailable) return t('Unavailable in your country');
    if (gift) {
      return (
        <>
          <Unit platform={platform} />
          {priceText(gift.coinValue, platform)}
        </>
      );
    }
    if (trigger === 'gift') return t('every gift');
    if (trigger !== 'gift_value') return t(TRIGGER_LABELS[trigger]);
    return tCount(
      giftsInRange(gifts, rangeOf(rule)).length,
      'By coin value · {count} gift',
      'By coin value · {count} gifts',
    );
  }

  const text = trigger === 'gift_value' ? coinRangeShort(rangeOf(rule)) : undefined;
  // True for the triggers that have nothing to do with gifts.
  const square = trigger !== 'gift' && trigger !== 'gift_value';
  return (
    <TriggerPill
      token={{ trigger, gift, text, square }}
      name={name}
      meta={meta()}
      unavailable={unavailable}
      off={!rule.enabled}
    />
  );
}
