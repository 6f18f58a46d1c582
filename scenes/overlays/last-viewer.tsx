/*
 * Draws a single viewer under a title, such as the latest to do something, with the caller
 * choosing the glyph. LastViewerParts arranges the shared parts by design, and LastViewer wraps
 * them in the common Root.
 */
import type { LastViewerState } from '#shared/stream-overlays/states.ts';
import type { LastViewerStyle } from '#shared/stream-overlays/styles.ts';
import type { GlyphName } from '../common/glyphs.tsx';
import type { DisplayOptions } from './look.ts';
import { IconTile, Name, OverlayAvatar, Root, Title, TitleOverName, ViewerLine } from './parts.tsx';

interface LastViewerProps extends DisplayOptions {
  style: LastViewerStyle;
  state: LastViewerState;
  glyph: GlyphName;
}

/**
 * `glyph` appears only in the badge design; the others ignore it. The viewer may be missing, and
 * is passed on as it is for the shared parts to deal with.
 */
function LastViewerParts({ style: { design, title }, state: { viewer }, glyph }: LastViewerProps) {
  switch (design) {
    case 'text':
      return (
        <>
          <Title text={title} />
          <Name viewer={viewer} />
        </>
      );
    case 'pill':
      return (
        <>
          <OverlayAvatar viewer={viewer} ring />
          <TitleOverName title={title} viewer={viewer} />
        </>
      );
    case 'badge':
      return (
        <>
          <IconTile name={glyph} />
          <div className="kvro-mn">
            <Title text={title} />
            <ViewerLine viewer={viewer} />
          </div>
        </>
      );
    case 'card':
      return (
        <>
          <Title text={title} />
          <ViewerLine viewer={viewer} ring />
        </>
      );
  }
}

/**
 * Only "pill" and "badge" ask for the glass backing. Without a viewer the same parts are still
 * handed over, with Root told that they are empty.
 */
export function LastViewer(props: LastViewerProps) {
  const { design } = props.style;
  return (
    <Root {...props} family="lv" glass={design === 'pill' || design === 'badge'} empty={!props.state.viewer}>
      <LastViewerParts {...props} />
    </Root>
  );
}
