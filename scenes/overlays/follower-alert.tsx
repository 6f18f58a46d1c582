/*
 * Shows follower alerts one after another as styled cards. The view hands the state to the queue
 * hook, which picks the current alert and says when it is leaving; the card then draws that
 * alert's viewer in the chosen design. The card has no timing of its own, so it can also be drawn
 * without a queue.
 */
import { createElement } from 'react';
import { cx } from '#shared/cx.ts';
import type { OverlayViewer } from '#shared/stream-overlays/clean.ts';
import type { FollowerAlertState } from '#shared/stream-overlays/states.ts';
import type { FollowerAlertStyle } from '#shared/stream-overlays/styles.ts';
import { bindBlanks } from '#shared/text.ts';
import type { AlertQueueOptions } from './alert-queue.ts';
import { useFollowerAlertQueue } from './alert-queue.ts';
import type { DisplayOptions } from './look.ts';
import { IconTile, OverlayAvatar, Root } from './parts.tsx';

function AlertWords({ template, name }: { template: string; name: string }) {
  // The text is cut at each placeholder, in upper or lower case: "{name}!" gives an empty first
  // piece and "!". A template without a placeholder leaves `rest` empty, and no name appears.
  const [first, ...rest] = bindBlanks(template).split(/\{name\}/i);
  // Spread as children, the pieces need no keys.
  const pieces = rest.flatMap((text) => [createElement('b', { dir: 'auto' }, name), text]);
  return createElement('span', { className: 'kvro-w' }, first, ...pieces);
}

interface CardProps extends DisplayOptions {
  style: FollowerAlertStyle;
  viewer: OverlayViewer;
}

export function FollowerAlertCard({ style, viewer, ...options }: CardProps) {
  const { design, template } = style;
  return (
    <Root family="fa" style={style} glass={design === 'banner' || design === 'card'} {...options}>
      {design === 'pop' && <IconTile name="follow" />}
      {design === 'banner' && <OverlayAvatar viewer={viewer} />}
      {(design === 'card' || design === 'glow') && <OverlayAvatar viewer={viewer} ring />}
      <AlertWords template={template} name={viewer.name} />
      {design === 'banner' && <i className="kvro-bar kvro-grad" />}
      {design === 'glow' && <i className="kvro-sheen" />}
    </Root>
  );
}

interface ViewProps extends AlertQueueOptions {
  style: FollowerAlertStyle;
  state: FollowerAlertState;
  fontSizePx?: number;
}

export function FollowerAlertView({ style, state, fontSizePx, ...options }: ViewProps) {
  const { current, isLeaving } = useFollowerAlertQueue(state, style.displaySeconds, options);
  // The wrapper below is keyed by alert, so a new alert mounts afresh and its entrance can play
  // again.
  if (!current) return null;
  return (
    <div key={current.key} className={cx('kvro-alert', isLeaving && 'is-out')}>
      <FollowerAlertCard style={style} viewer={current.viewer} fontSizePx={fontSizePx} />
    </div>
  );
}
