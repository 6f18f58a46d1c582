/*
 * Draws a spotlight on one gift: its picture, its sender and a number, arranged by the chosen
 * design. `kind` decides what the number means, and numberOf settles that once for all designs.
 * GiftSpotParts prepares the shared pieces and places them, and GiftSpot wraps them in the common
 * Root. A state without a gift still goes through the same layout, marked as empty.
 */
import type { GiftSpotState } from '#shared/stream-overlays/states.ts';
import type { GiftSpotStyle } from '#shared/stream-overlays/styles.ts';
import { formatLikeCount } from '#shared/stream-overlays/words.ts';
import type { DisplayOptions } from './look.ts';
import { GiftPicture, Name, OverlayAvatar, Root, Title, TitleOverName, Value, ViewerLine } from './parts.tsx';

interface GiftSpotProps extends DisplayOptions {
  style: GiftSpotStyle;
  state: GiftSpotState;
  kind: 'value' | 'streak' | 'last';
}

/**
 * Gives the price for "value" and the count for the other kinds. Null means that there is nothing
 * worth showing, and the designs rely on it to leave the number out.
 */
function numberOf({ state: { gift }, kind, locale }: GiftSpotProps) {
  if (!gift) return null;
  // A gifted subscription has no price.
  if (kind === 'value' && !gift.value) return null;
  if (kind === 'value') return <Value value={gift.value} unit="coins" locale={locale} />;
  // A last gift sent once needs no "x1", while a streak shows its count from 1 on.
  if (kind === 'last' && gift.count <= 1) return null;
  return <span className="kvro-x">x{formatLikeCount(gift.count, locale)}</span>;
}

function GiftSpotParts(props: GiftSpotProps) {
  const { style, state } = props;
  const { viewer } = state;
  const title = <Title text={style.title} />;
  const picture = <GiftPicture src={state.gift?.image} />;
  const number = numberOf(props);
  // Shared by "float" and "halo", which both set the sender and the number on a glass strip under
  // the picture.
  const caption = (
    <div className="kvro-cap kvro-glass">
      <OverlayAvatar viewer={viewer} />
      <Name viewer={viewer} />
      {number}
    </div>
  );
  // The card design tests `number` before it wraps it, or a missing number would leave an empty
  // block behind.
  switch (style.design) {
    case 'text':
      return (
        <>
          {title}
          {picture}
          <Name viewer={viewer} />
          {number}
        </>
      );
    case 'badge':
      return (
        <>
          {picture}
          <TitleOverName title={style.title} viewer={viewer} />
          {number}
        </>
      );
    case 'card':
      return (
        <>
          {picture}
          <div className="kvro-mn">
            {title}
            <ViewerLine viewer={viewer} />
            {number && <div className="kvro-big">{number}</div>}
          </div>
        </>
      );
    case 'float':
      return (
        <>
          {title}
          {picture}
          <i className="kvro-shadow" />
          {caption}
        </>
      );
    case 'halo':
      return (
        <>
          {title}
          <div className="kvro-hw">
            <i className="kvro-bloom" />
            <i className="kvro-ring" />
            {picture}
          </div>
          {caption}
        </>
      );
  }
}

/**
 * The props are spread first, so that the family, glass and empty flags set here win. Emptiness
 * depends on the gift alone, not on the viewer.
 */
export function GiftSpot(props: GiftSpotProps) {
  const { design } = props.style;
  return (
    <Root {...props} family="gs" glass={design === 'badge' || design === 'card'} empty={!props.state.gift}>
      <GiftSpotParts {...props} />
    </Root>
  );
}
