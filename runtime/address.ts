/** Whether an address lies below another one: the same host and port, and a path under its path. */
export function isBelow(address: string, place: string): boolean {
  if (!URL.canParse(address) || !URL.canParse(place)) return false;
  const [here, there] = [new URL(address), new URL(place)];
  const folder = there.pathname.replace(/[^/]*$/, '');
  return here.protocol === there.protocol && here.host === there.host && here.pathname.startsWith(folder);
}
