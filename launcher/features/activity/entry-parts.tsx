import { useContext } from 'react';
import { Art } from '#launcher/kit/art/art.tsx';
import type { QlIconName } from '#launcher/kit/icons/launcher-icons.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { SLOT_MARK, withSlot } from '#launcher/kit/rich-text.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT, useTCatalog, useTGift } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import { parseActivity } from '#shared/live/activity-labels.ts';
import { textKey } from '#shared/text-key.ts';
import type { ActivityEntry } from './activity-list.ts';
import { ActivityContext } from './activity-lookup.tsx';
import { actionText, entryText } from './entry-words.ts';
import styles from './feed.module.css';
import type { Fired } from './fired.ts';

const GLYPHS = new Map<string, QlIconName>([
  ['gift', 'gift'],
  ['like', 'heart'],
  ['follower', 'userplus'],
  ['share', 'share'],
  ['chat_command', 'chat'],
  ['chat', 'chat'],
  ['subscribe', 'star'],
]);

const NONE_LABELS = new Map([
  ['gift', textKey('No gift event for this gift')],
  ['like', textKey('No gift event for likes')],
  ['follower', textKey('No gift event for follows')],
  ['share', textKey('No gift event for shares')],
  ['subscribe', textKey('No gift event for subscribes')],
]);

/** Nothing for a kind of entry that needs no gift event. */
function firedLine(fired: Fired, trigger: string, t: Translate) {
  if (fired === 'none') {
    const label = NONE_LABELS.get(trigger);
    return label && <span className={styles.none}>{t(label)}</span>;
  }
  const { name, more, count } = fired;
  return (
    <span className={cx(styles.fired, count === null && styles.failed)}>
      <QlIcon name="bolt" size={13} />
      <b title={name}>{name}</b>
      {more > 0 && ` +${more}`}
      {count !== null && ` · ${t('fired {count}×', { count })}`}
    </span>
  );
}

/** An entry's picture, who did what, and what it set off. */
export function useEntryParts(entry: ActivityEntry) {
  const lookup = useContext(ActivityContext);
  const { commandName } = lookup;
  const lookups = { t: useT(), tCatalog: useTCatalog(), tGift: useTGift(), commandName };
  const { trigger } = entry;
  const action = parseActivity(entry);
  const gift = action ? lookup.gift(entry) : undefined;
  const fired = action && lookup.fired(entry, action);
  const text = entryText(entry, lookups);
  return {
    token: (
      <span className={cx(styles.token, trigger !== 'gift' && styles.social)}>
        {gift?.iconUrl ? (
          <Art src={gift.iconUrl} name={gift.name} className={styles.gift} />
        ) : (
          <QlIcon name={GLYPHS.get(trigger) ?? 'bolt'} size={16} />
        )}
      </span>
    ),
    text,
    who: action
      ? withSlot(actionText(trigger, action, SLOT_MARK, lookups), <b dir="auto">{action.who}</b>)
      : text,
    fired: fired && firedLine(fired, trigger, lookups.t),
  };
}
