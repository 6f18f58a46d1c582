import { MINUTE_MS, realClock } from '#shared/clock.ts';

export async function loadPicture(address: string): Promise<HTMLImageElement> {
  const picture = new Image();
  picture.src = address;
  // Ready to be drawn, so that it doesn't build up line by line.
  await picture.decode();
  return picture;
}

const RETRY_MS = 5 * MINUTE_MS;

type Copies = [HTMLImageElement, HTMLImageElement];

/** The service may be away at the next gift. */
async function copiesOf(address: string): Promise<Copies> {
  const answer = await fetch(address, { signal: AbortSignal.timeout(MINUTE_MS) });
  if (!answer.ok) throw new Error(`Status ${answer.status}`);
  const file = await answer.blob();
  const copy = () => loadPicture(URL.createObjectURL(file));
  return Promise.all([copy(), copy()]);
}

/**
 * Two of each file, which take turns: the browser keeps what it has decoded, so a new one for each turn would cost a
 * gigabyte.
 */
const copies = new Map<string, Promise<Copies>>();

/** What can't be read is asked for again after some minutes, not with each gift: each try may load megabytes. */
function copiesAt(address: string): Promise<Copies> {
  const known = copies.get(address);
  if (known) return known;
  const reading = copiesOf(address);
  copies.set(address, reading);
  reading.catch(() => realClock.after(RETRY_MS, () => copies.delete(address)));
  return reading;
}

/** A picture whose animation begins at its beginning. */
export async function renewPicture(address: string): Promise<HTMLImageElement> {
  const [next, shown] = await copiesAt(address);
  copies.set(address, Promise.resolve([shown, next]));
  // An animation goes on unseen, and starts over once no picture holds its address.
  const { src } = next;
  next.removeAttribute('src');
  next.src = src;
  await next.decode();
  return next;
}
