import { readFileSync } from 'node:fs';
import { writeFileAtomic } from '#node/files.ts';
import type { Clock } from '#shared/clock.ts';
import { recordOrEmpty } from '#shared/is-record.ts';
import { errorText } from '#shared/result.ts';
import { coalesced } from '../service/coalesced.ts';

/** One record for each overlay, and one for what a platform's gifts rank in, for the present local day only. */
export interface DayStateStore {
  get(overlayId: string): unknown;
  set(overlayId: string, record: object): void;
  day(): string;
}

interface Day {
  day: string;
  records: Map<string, unknown>;
}

export function localDay(time: number): string {
  const date = new Date(time);
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()]
    .map((part) => String(part).padStart(2, '0'))
    .join('-');
}

function readDay(path: string): Day {
  try {
    const { day, overlays } = recordOrEmpty(JSON.parse(readFileSync(path, 'utf8')));
    return { day: String(day), records: new Map(Object.entries(recordOrEmpty(overlays))) };
  } catch {
    return { day: '', records: new Map() };
  }
}

/** The file is read at the first use. After a failed write the records stay in memory, and go with the next one. */
export function createDayStateStore(
  path: string,
  clock: Pick<Clock, 'now'>,
  onError: (message: string) => void,
) {
  let held: Day | undefined;

  function today(): Day {
    const day = localDay(clock.now());
    held ??= readDay(path);
    if (held.day !== day) held = { day, records: new Map() };
    return held;
  }

  const writes = coalesced(async () => {
    const { day, records } = today();
    const content = JSON.stringify({ day, overlays: Object.fromEntries(records) });
    await writeFileAtomic(path, content).catch((error) => onError(errorText(error)));
  });

  return {
    get: (overlayId: string): unknown => today().records.get(overlayId) ?? null,
    set(overlayId: string, record: object): void {
      today().records.set(overlayId, record);
      void writes.run();
    },
    day: (): string => today().day,
    settled: writes.settled,
  };
}
