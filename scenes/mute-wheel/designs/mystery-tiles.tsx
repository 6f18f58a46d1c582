/*
 * Lays the segments out as a grid of tiles over which a highlight hops until it stops on the
 * winner, when all tiles turn over at once. tilesDeal gives the order and the path, gridOf the
 * places, and look adds the highlight or the dimming on top. Since order holds each segment once,
 * the segment can serve as the tile's key.
 */
import { useMemo } from 'react';
import type { Placement } from '../parts/cards.tsx';
import { CardTable, FlipCard } from '../parts/cards.tsx';
import { LuckyTimer } from '../parts/themed.tsx';
import { TILE_HOPS, tilesDeal } from './deals.ts';
import type { DesignDef, SpinnerProps } from './design.ts';
import { stepAt } from './draws.ts';

const TILE = { width: 116, height: 136, text: 28 };
const SMALL_TILE = { width: 104, height: 120, text: 25 };
const GAP = 14;

/** Every row is centred, a short last one too. */
function gridOf(count: number) {
  const size = count >= 10 ? SMALL_TILE : TILE;
  // Nearly square: 7 tiles make 3 columns and 3 rows, and the seventh, alone in its row, gets x 0.
  // Two columns are the least.
  const columns = Math.max(2, Math.ceil(Math.sqrt(count)));
  const rows = Math.ceil(count / columns);
  const centreOf = (index: number) => {
    const row = Math.floor(index / columns);
    const inRow = Math.min(columns, count - row * columns);
    return {
      x: ((index % columns) - (inRow - 1) / 2) * (size.width + GAP),
      y: (row - (rows - 1) / 2) * (size.height + GAP),
    };
  };
  return { size, centreOf };
}

function MysteryTilesSpinner({ style, spin, progress, landed }: SpinnerProps) {
  const { order, winPos, path } = useMemo(() => tilesDeal(spin), [spin]);
  const { size, centreOf } = gridOf(order.length);
  // The path has 19 entries for 18 hops, and the last one, winPos, is reached only at progress 1.
  const lit = stepAt(path, progress);

  function look(index: number): Partial<Placement> {
    if (index === lit) return landed ? { scale: 1.16, level: 5 } : { scale: 1.07 };
    // The losers dim one after another: tile 0 after 350 ms, tile 5 after 550.
    return landed ? { opacity: 0.35, dimDelayMs: 350 + 40 * index } : {};
  }

  return (
    <CardTable kind="tiles" winnerAt={centreOf(winPos)} style={style} spin={spin} landed={landed}>
      {order.map((segment, index) => (
        <FlipCard
          key={segment}
          style={style}
          spin={spin}
          segment={segment}
          size={size}
          at={{ ...centreOf(index), ...look(index) }}
          flipped={landed}
          hot={index === lit}
        />
      ))}
    </CardTable>
  );
}

export const mysteryTiles: DesignDef = {
  Spinner: MysteryTilesSpinner,
  Timer: LuckyTimer,
  ticks: () => TILE_HOPS,
};
