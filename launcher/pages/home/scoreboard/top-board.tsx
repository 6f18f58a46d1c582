/*
 * Draws a three-place podium of the live session's top viewers, switched between gifts, likes and
 * shares by a small tab list. The mode starts from storage and is written back on each pick; it
 * indexes MODE_COPY, which supplies the texts, an icon and the name of the list to read from the
 * session stats. Arrow keys focus a tab and click it, so keyboard and pointer both end in the same
 * choose call. Places without an entry still render, so the podium keeps its three steps.
 */
import type { KeyboardEvent } from 'react';
import { useId, useState } from 'react';
import { valueLabel } from '#launcher/data/live.ts';
import { useLiveCapabilities } from '#launcher/data/live-capabilities.ts';
import { ViewerAvatar } from '#launcher/kit/art/viewer-avatar.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import type { QlIconName } from '#launcher/kit/icons/launcher-icons.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { itemByKey } from '#launcher/kit/layers/focus.ts';
import { readStored, writeStored } from '#launcher/kit/stored.ts';
import { useT } from '#launcher/kit/text.ts';
import type { LiveSessionStats, LiveTopEntry } from '#shared/live/session.ts';
import { textKey } from '#shared/text-key.ts';
import styles from './top-board.module.css';
import { useCompactTabs } from './use-compact-tabs.ts';

const TOP_BOARD_STORAGE_KEY = 'kvr.play.topBoard';
const TOP_BOARD_MODES = ['gifters', 'likers', 'sharers'] as const;
type Mode = (typeof TOP_BOARD_MODES)[number];

/**
 * `list` names the field of the session stats to read; `as const` keeps it a literal type, so
 * `stats[list]` type-checks.
 */
const MODE_COPY = {
  gifters: {
    tab: textKey('Gifters'),
    title: textKey('Top gifters'),
    waiting: textKey('Waiting for gifts'),
    icon: 'gift',
    list: 'topGifters',
  },
  likers: {
    tab: textKey('Likers'),
    title: textKey('Top likers'),
    waiting: textKey('Waiting for likes'),
    icon: 'heart',
    list: 'topLikers',
  },
  sharers: {
    tab: textKey('Sharers'),
    title: textKey('Top sharers'),
    waiting: textKey('Waiting for shares'),
    icon: 'share',
    list: 'topSharers',
  },
} as const;

/**
 * Storage may hold nothing or an unknown word. Only a listed mode is accepted, so indexing
 * MODE_COPY with the result can't give undefined.
 */
const readTopBoardMode = (): Mode =>
  TOP_BOARD_MODES.find((mode) => mode === readStored(TOP_BOARD_STORAGE_KEY)) ?? 'gifters';

/**
 * The tabs sit in a row, so Right and Left are renamed to Down and Up before itemByKey sees them;
 * other keys pass through unchanged.
 */
const AS_VERTICAL: Record<string, string> = { ArrowRight: 'ArrowDown', ArrowLeft: 'ArrowUp' };

function stepTabs(event: KeyboardEvent<HTMLElement>) {
  const next = itemByKey(AS_VERTICAL[event.key] ?? event.key, [
    ...event.currentTarget.querySelectorAll('button'),
  ]);
  // Without a target the key keeps its default action, so Tab and ordinary typing aren't
  // swallowed.
  if (!next) return;
  event.preventDefault();
  next.focus();
  // The click runs the tab's own onClick, so selection follows focus and the new mode is stored
  // too.
  next.click();
}

interface PlaceProps {
  rank: number;
  entry: LiveTopEntry | undefined;
  vacant: string;
  icon: QlIconName | null;
  unit: string;
}

function Place({ rank, entry, vacant, icon, unit }: PlaceProps) {
  const whole = useNumberFormat();
  const name = entry?.nickname ?? vacant;
  // `|| undefined` removes the attribute for a filled place; a plain false would be written as
  // "false" and still match a `[data-vacant]` selector.
  return (
    <li className={styles.place} data-vacant={!entry || undefined}>
      {rank === 1 && <QlIcon name="crown" size={14} className={styles.crown} />}
      <ViewerAvatar
        name={entry?.nickname ?? '–'}
        src={entry?.avatar}
        tinted={Boolean(entry)}
        className={styles.avatar}
      />
      <b className="ellipsis" dir="auto" title={name}>
        {name}
      </b>
      {entry && (
        <span className={styles.value}>
          {icon && <QlIcon name={icon} size={12} />}
          {whole(entry.value)}
          <span className="visually-hidden">{unit}</span>
        </span>
      )}
      <i className={styles.step} aria-hidden>
        {rank}
      </i>
    </li>
  );
}

export function TopBoard({ stats }: { stats: LiveSessionStats }) {
  const t = useT();
  const id = useId();
  const { perViewerLikes, share } = useLiveCapabilities();
  const [mode, setMode] = useState(readTopBoardMode);
  const { title, waiting, list, icon } = MODE_COPY[mode];
  // The translated title changes with the mode and the language, and a new text makes the hook
  // measure the header again.
  const header = useCompactTabs(t(title));

  // A mode the platform can't report stays selectable; only the text of its vacant first place
  // changes.
  const isAvailable = { gifters: true, likers: perViewerLikes, sharers: share }[mode];
  const unit = { gifters: valueLabel(stats.giftValueUnit, t), likers: t('Likes'), sharers: t('Shares') }[
    mode
  ];
  // Replaces the gift icon beside the values in the gifters mode; with any other gift unit the
  // number stands without an icon.
  const diamond = stats.giftValueUnit === 'diamonds' ? 'diamond' : null;
  const vacant = isAvailable ? t(waiting) : t('Not on this platform');
  function choose(next: Mode) {
    setMode(next);
    writeStored(TOP_BOARD_STORAGE_KEY, next);
  }

  // Keying the panel by mode mounts a fresh podium on each switch. Rank 1 reads index 0, and only
  // that place spells out why it is vacant; ranks 2 and 3 show a dash.
  return (
    <div className={styles.top}>
      <header ref={header}>
        <QlIcon name="crown" size={15} />
        <h2 className="ellipsis">{t(title)}</h2>
        <div role="tablist" aria-label={t('Top viewers')} onKeyDown={stepTabs}>
          {TOP_BOARD_MODES.map((one) => (
            <button
              key={one}
              id={`${id}-${one}`}
              type="button"
              role="tab"
              aria-selected={one === mode}
              aria-label={t(MODE_COPY[one].tab)}
              title={t(MODE_COPY[one].tab)}
              tabIndex={one === mode ? 0 : -1}
              onClick={() => choose(one)}
            >
              <QlIcon name={MODE_COPY[one].icon} size={14} />
              <span>{t(MODE_COPY[one].tab)}</span>
            </button>
          ))}
        </div>
      </header>
      <div key={mode} className={styles.podium} role="tabpanel" aria-labelledby={`${id}-${mode}`}>
        <ol>
          {[1, 2, 3].map((rank) => (
            <Place
              key={rank}
              rank={rank}
              entry={stats[list][rank - 1]}
              vacant={rank === 1 ? vacant : '–'}
              icon={mode === 'gifters' ? diamond : icon}
              unit={unit}
            />
          ))}
        </ol>
      </div>
    </div>
  );
}
