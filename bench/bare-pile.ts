/*
 * Builds the jar's whole pile without a pause, then leaves the page's age in milliseconds as its
 * title.
 */
import { Pile } from '#scenes/coin-jar/pile.ts';
import { coinJarDrops } from '#scenes/common/gift-drops.ts';

const drops = coinJarDrops(await (await fetch('/jar.json')).json());
for (const _ of new Pile({ scale: 1, bigMax: 2 }).rebuild(drops));
document.title = `${performance.now()}`;
