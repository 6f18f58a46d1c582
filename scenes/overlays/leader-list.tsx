/*
 * Draws a leaderboard of a fixed number of places. LeaderList first turns the entries into slots,
 * filling places that nobody holds, and then hands them to the renderer that DESIGNS keeps for the
 * chosen style. The renderers see only slots, so they need not know about units, locale or whether
 * values are shown. Places come from the order of the entries, which must therefore arrive ranked.
 */
import type { CSSProperties, ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import { clamp } from '#shared/limits.ts';
import type { OverlayViewer } from '#shared/stream-overlays/clean.ts';
import { LEADER_LIMITS } from '#shared/stream-overlays/limits.ts';
import type { LeaderState } from '#shared/stream-overlays/states.ts';
import type { LeaderListStyle } from '#shared/stream-overlays/styles.ts';
import type { DisplayOptions } from './look.ts';
import type { Unit } from './parts.tsx';
import { Name, OverlayAvatar, Root, Title, Value } from './parts.tsx';

/**
 * Three chips get three columns and eight get five, so that a short list leaves no empty columns
 * and a long one wraps.
 */
const MAX_COLUMNS = 5;
const MEDALS = 3;

/** A place that nobody holds yet has neither viewer nor value. */
interface Slot {
  place: number;
  viewer: OverlayViewer | undefined;
  value: ReactNode;
}

/**
 * The first place gets a class for the whole row; the first three also get one for their number,
 * from `is-1` to `is-3`. `avatar` is off by default, which keeps the rows under the podium slim.
 */
const Row = ({ place, viewer, value, avatar }: Slot & { avatar?: boolean }) => (
  <div className={cx('kvro-row', place === 1 && 'is-top')}>
    <span className={cx('kvro-rk', place <= MEDALS && `is-${place}`)}>{place}</span>
    {avatar && <OverlayAvatar viewer={viewer} />}
    <Name viewer={viewer} />
    {value}
  </div>
);

function Chips({ slots }: { slots: Slot[] }) {
  const columns: CSSProperties & { '--kvro-cols': number } = {
    '--kvro-cols': Math.min(slots.length, MAX_COLUMNS),
  };
  return (
    <div className="kvro-chips" style={columns}>
      {slots.map(({ place, viewer, value }) => (
        <div key={place} className="kvro-chip kvro-glass">
          <OverlayAvatar viewer={viewer} />
          <div className="kvro-cm">
            <Name viewer={viewer} />
            {value}
          </div>
        </div>
      ))}
    </div>
  );
}

function Podium({ slots }: { slots: Slot[] }) {
  const [first, second, third, ...rest] = slots;
  // The winner stands in the middle, between second and third. With fewer than three slots the
  // missing ones are undefined and have to go before `place` is read: two slots give the order 2,
  // 1.
  const steps = [second, first, third].filter((slot) => slot !== undefined);
  return (
    <>
      <div className="kvro-stage">
        {steps.map(({ place, viewer, value }) => (
          <div key={place} className={`kvro-col is-${place}`}>
            <OverlayAvatar viewer={viewer} ring={place === 1} />
            <Name viewer={viewer} />
            <div className="kvro-step">
              <b>{place}</b>
              {value}
            </div>
          </div>
        ))}
      </div>
      {rest.length > 0 && (
        <div className="kvro-rest kvro-glass">
          {rest.map((slot) => (
            <Row key={slot.place} {...slot} />
          ))}
        </div>
      )}
    </>
  );
}

/**
 * The Record type demands a renderer for each design, so a new design without one fails the type
 * check.
 */
const DESIGNS: Record<LeaderListStyle['design'], (slots: Slot[]) => ReactNode> = {
  text: (slots) =>
    slots.map(({ place, viewer, value }) => (
      <div key={place} className="kvro-ln">
        <span className="kvro-n">{place}.</span>
        <Name viewer={viewer} />
        {value}
      </div>
    )),
  row: (slots) => <Chips slots={slots} />,
  list: (slots) => slots.map((slot) => <Row key={slot.place} {...slot} avatar />),
  podium: (slots) => <Podium slots={slots} />,
};

interface LeaderListProps extends DisplayOptions {
  style: LeaderListStyle;
  entries: LeaderState['entries'];
  count: number;
  unit: Unit;
}

export function LeaderList({ style, entries, count, unit, ...options }: LeaderListProps) {
  // The clamped count sets the length, not the entries. With a count of 3 and one entry, places 2
  // and 3 are drawn without viewer or value; with five entries, the last two are left out.
  const slots = Array.from({ length: clamp(count, LEADER_LIMITS.count) }, (_, index) => {
    const entry = entries[index];
    // Tests the entry and not its number, so a score of 0 is still shown.
    const value = style.showValues && entry && (
      <Value value={entry.value} unit={unit} locale={options.locale} />
    );
    return { place: index + 1, viewer: entry?.viewer, value };
  });
  // Emptiness is judged by the entries, since the slots are filled up even when nobody is ranked.
  return (
    <Root family="ls" style={style} glass={style.design === 'list'} empty={entries.length === 0} {...options}>
      <Title text={style.title} />
      {DESIGNS[style.design](slots)}
    </Root>
  );
}
