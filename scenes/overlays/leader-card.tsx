/*
 * Draws one leaderboard entry as a card of its own. LeaderParts derives the viewer, title and
 * value once and arranges them by design; LeaderCard puts them into the common Root. The entry may
 * be undefined while nobody leads, and the layout is then built without viewer or value.
 */
import type { LeaderState } from '#shared/stream-overlays/states.ts';
import type { LeaderStyle } from '#shared/stream-overlays/styles.ts';
import { KindGlyph } from '../common/glyphs.tsx';
import type { DisplayOptions } from './look.ts';
import type { Unit } from './parts.tsx';
import { Name, OverlayAvatar, Root, Title, TitleOverName, Value, ViewerLine } from './parts.tsx';

interface LeaderCardProps extends DisplayOptions {
  style: LeaderStyle;
  entry: LeaderState['entries'][number] | undefined;
  unit: Unit;
}

function LeaderParts({ style, entry, unit, locale }: LeaderCardProps) {
  const viewer = entry?.viewer;
  const title = <Title text={style.title} />;
  // False or undefined when values are switched off or the entry is missing, and React draws
  // neither. The test is on the entry, not on its number, so a value of 0 still gets its element.
  const value = style.showValues && entry && <Value value={entry.value} unit={unit} locale={locale} />;
  switch (style.design) {
    case 'text':
      return (
        <>
          {title}
          <Name viewer={viewer} />
          {value}
        </>
      );
    case 'badge':
      return (
        <>
          <OverlayAvatar viewer={viewer} />
          <TitleOverName title={style.title} viewer={viewer} />
          {value}
        </>
      );
    case 'card':
      return (
        <>
          <div className="kvro-top">
            <KindGlyph name="crown" />
            {title}
          </div>
          <ViewerLine viewer={viewer} ring>
            {value}
          </ViewerLine>
        </>
      );
    case 'spotlight':
      return (
        <>
          {title}
          <span className="kvro-crown">
            <KindGlyph name="crown" />
          </span>
          <OverlayAvatar viewer={viewer} ring />
          <Name viewer={viewer} />
          {value}
        </>
      );
  }
}

/**
 * Every design but plain text has the glass backing. The flags follow the spread, so that they
 * override props of the same name.
 */
export const LeaderCard = (props: LeaderCardProps) => (
  <Root {...props} family="ld" glass={props.style.design !== 'text'} empty={!props.entry}>
    <LeaderParts {...props} />
  </Root>
);
