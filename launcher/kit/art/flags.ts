/** Files of their own, so that only the flags on screen are ever loaded. */
const FILES = import.meta.glob<string>(
  '../../../node_modules/flag-icons/flags/4x3/{ar,at,au,az,be,br,by,ca,cd,ch,cl,co,de,dk,es,fr,gb,ge,gr,hu,id,ie,il,it,jm,jp,kg,kr,kz,mx,my,ng,nl,no,np,nz,pe,ph,pl,pt,ro,sa,se,sg,sk,th,tr,ua,us,vn}.svg',
  { eager: true, exhaustive: true, import: 'default', query: '?no-inline' },
);
const FLAGS = new Map(Object.entries(FILES).map(([path, url]) => [path.slice(-6, -4), url]));

/** The address of a country's flag, by its two-letter code; empty for a country without a gift market. */
export function giftMarketFlagUrl(code: string): string {
  const country = code.trim().toLowerCase();
  return FLAGS.get(country === 'uk' ? 'gb' : country) ?? '';
}
