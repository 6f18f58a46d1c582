/*
 * Builds a tile for every pairing of overlay type and design, all driven by one settings object
 * and one event counter. The controls replace single settings, and the tiles receive them as props
 * together with sample gifts. Some changes reach a running scene, while others mount a new one
 * through the tile's key.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { giftOpts } from '#launcher/data/mappings.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { designsOf } from '#launcher/pages/overlays/designs.ts';
import { pickSampleGifts } from '#launcher/pages/overlays/preview/samples.ts';
import { StreamOverlayStyles } from '#scenes/overlays/styles.tsx';
import { STREAM_OVERLAY_FONT_KEYS } from '#shared/stream-overlays/fonts.ts';
import { OVERLAY_PALETTE_IDS } from '#shared/stream-overlays/look.ts';
import { STREAM_OVERLAY_TYPES } from '#shared/stream-overlays/types.ts';
import styles from '../overlays/overlays.module.css';
import type { TileSettings } from '../overlays/tile.tsx';
import { Tile } from '../overlays/tile.tsx';

/**
 * The annotation makes the state a `TileSettings`, so it accepts the other allowed values too and
 * not just plain strings.
 */
const START: TileSettings = {
  ground: 'dark',
  motion: 'moving',
  content: 'samples',
  palette: 'sunset',
  font: 'inter',
};

/** Every overlay type in every design. Signed in, the gifts have the catalogue's pictures. */
export default function Overlays() {
  const [settings, setSettings] = useState(START);
  // A running count and not a flag: each press gives the tiles a new number, so repeated presses
  // can be told apart.
  const [events, setEvents] = useState(0);
  // Until the catalogue is there the samples are picked from an empty list, so the tiles do not
  // wait for it.
  const gifts = pickSampleGifts(useQuery(giftOpts.list('tiktok')).data ?? []);
  // Builds the props that `Segmented` and `Select` have in common. `Key` ties the offered values
  // to the setting, so `choice('motion', ['dark'])` does not compile.
  const choice = <Key extends keyof TileSettings>(key: Key, values: readonly TileSettings[Key][]) => ({
    label: key,
    options: values.map((value) => ({ value, label: value })),
    value: settings[key],
    // Copies the settings and replaces one: choosing `still` under `motion` leaves ground,
    // content, palette and font alone.
    onChange: (value: TileSettings[Key]) => setSettings({ ...settings, [key]: value }),
  });
  // The gift picture is part of the tile's key as well, so scenes start anew when the catalogue
  // brings a different one. Ground, motion, palette, font and events are not, and reach the
  // mounted tile.
  return (
    <div className={styles.page}>
      <StreamOverlayStyles />
      <div className={styles.controls}>
        <Segmented size="small" {...choice('ground', ['dark', 'bright'])} />
        <Segmented size="small" {...choice('motion', ['moving', 'still'])} />
        <Segmented size="small" {...choice('content', ['samples', 'crowded', 'empty'])} />
        <Select {...choice('palette', OVERLAY_PALETTE_IDS)} />
        <Select {...choice('font', STREAM_OVERLAY_FONT_KEYS)} />
        <Button onClick={() => setEvents(events + 1)}>Send an event</Button>
      </div>
      <div className={styles.tiles}>
        {STREAM_OVERLAY_TYPES.flatMap((type) =>
          designsOf(type).map(({ id, name }) => (
            <figure key={`${type}:${id}`} data-type={type}>
              {/* A scene takes its first state as history, so another kind of content needs another scene. */}
              <Tile
                key={settings.content + gifts.small.image}
                type={type}
                design={id}
                gifts={gifts}
                events={events}
                {...settings}
              />
              <figcaption>
                {type}: {name}
              </figcaption>
            </figure>
          )),
        )}
      </div>
    </div>
  );
}
