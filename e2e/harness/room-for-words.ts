import type { Page } from 'puppeteer-core';
import type { Locale } from '#shared/locales.ts';
import { LOCALES } from '#shared/locales.ts';

interface Fault {
  kind: 'cut' | 'gone' | 'outside' | 'overlap';
  /** Finds the same words in another language. */
  path: string;
  text: string;
  /** Of the element and those around it: they name the style sheet. */
  classes: string;
}

/** Runs in the page, so all that it needs is within. */
function measure(): { faults: Fault[]; seen: string[] } {
  type Box = Record<'left' | 'top' | 'right' | 'bottom', number>;
  interface Words extends Pick<Fault, 'path' | 'text'> {
    element: Element;
  }
  const faults: Fault[] = [];

  const pathOf = (element: Element): string => {
    const parent = element.parentElement;
    return parent ? `${pathOf(parent)}/${[...parent.children].indexOf(element)}` : '';
  };
  function report(kind: Fault['kind'], { element, path, text }: Words): void {
    const classes: string[] = [];
    for (let at: Element | null = element; at && classes.length < 3; at = at.parentElement)
      classes.push(...[...at.classList].slice(0, 1));
    faults.push({ kind, path, text, classes: classes.join(' < ') });
  }

  /** What the boxes around it leave of a box, and whether the rest can't be scrolled to either. */
  function clip(element: Element, { left, top, right, bottom }: Box) {
    const rest = { left, top, right, bottom };
    let isCut = false;
    let scrollsAcross = false;
    let scrollsDown = false;
    for (let at: Element | null = element; at && at !== document.body; at = at.parentElement) {
      const { overflowX, overflowY, textOverflow } = getComputedStyle(at);
      const edge = at.getBoundingClientRect();
      if (overflowX !== 'visible') {
        scrollsAcross ||= overflowX === 'auto';
        // An ellipsis takes the place of letters as soon as a fraction of a pixel is missing.
        const slack = textOverflow === 'ellipsis' ? 0.05 : 1.5;
        isCut ||= !scrollsAcross && (right > edge.right + slack || left < edge.left - 1.5);
        rest.left = Math.max(rest.left, edge.left);
        rest.right = Math.min(rest.right, edge.right);
      }
      if (overflowY !== 'visible') {
        scrollsDown ||= overflowY === 'auto';
        const slack = (bottom - top) * 0.4;
        isCut ||= !scrollsDown && (bottom > edge.bottom + slack || top < edge.top - slack);
        rest.top = Math.max(rest.top, edge.top);
        rest.bottom = Math.min(rest.bottom, edge.bottom);
      }
    }
    return { ...rest, isCut, isSeen: rest.right - rest.left > 2 && rest.bottom - rest.top > 3 };
  }

  const isTinted = (color: string) => !/(rgba.*,|\/) 0(\.0\d*)?\)$/.test(color);
  function hasSurface(element: Element): boolean {
    const { display, backgroundColor, borderRightWidth, borderRightColor } = getComputedStyle(element);
    const hasBorder = borderRightWidth !== '0px' && isTinted(borderRightColor);
    return display !== 'inline' && (hasBorder || isTinted(backgroundColor));
  }
  /** Whether it crosses the edge of the card, sheet or button around it, or of the window. */
  function leavesFrame(element: Element, box: Box): boolean {
    const slack = (box.bottom - box.top) * 0.3;
    for (let at = element.parentElement; at && at !== document.body; at = at.parentElement) {
      const { overflow, position } = getComputedStyle(at);
      if (overflow !== 'visible') return false;
      if (hasSurface(at)) {
        const { left, top, right, bottom } = at.getBoundingClientRect();
        const isBeside = box.right > right + 1.5 || box.left < left - 1.5;
        return isBeside || box.bottom > bottom + slack || box.top < top - slack;
      }
      if (/absolute|fixed/.test(position)) return false;
    }
    return box.right > innerWidth + 1.5;
  }

  const isVisible = (element: Element) =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
    !element.closest('.visually-hidden');
  const layers = document.querySelectorAll('dialog[open], [role=dialog], [role=menu]');
  const layer = [...layers].at(-1) ?? document.body;

  const seen: string[] = [];
  /** All that words may lie on. */
  const solid: { element: Element; boxes: Box[] }[] = [];
  /** A line is higher than its letters. */
  const letters = ({ left, top, right, bottom }: Box): Box => {
    const air = (bottom - top) * 0.2;
    return { left, right, top: top + air, bottom: bottom - air };
  };

  const pen = document.createElement('canvas').getContext('2d');
  for (const element of layer.querySelectorAll<HTMLElement>('button, input, select, textarea')) {
    if (!isVisible(element)) continue;
    const control = { element, path: pathOf(element), text: element.ariaLabel ?? element.innerText };
    const box = element.getBoundingClientRect();
    const part = clip(element, box);
    if (!part.isSeen) continue;
    seen.push(control.path);
    if (part.isCut) report('cut', control);
    else if (leavesFrame(element, box)) report('outside', control);
    const isField = element instanceof HTMLInputElement && /text|email|search|password/.test(element.type);
    // Some only catch the presses for a whole row.
    if (isField || hasSurface(element)) solid.push({ element, boxes: [part] });
    if (!pen || !isField) continue;
    // The shorthand is empty beside figures of equal width.
    const { fontWeight, fontSize, fontFamily } = getComputedStyle(element);
    pen.font = `${fontWeight} ${fontSize} ${fontFamily}`;
    const text = element.value || element.placeholder;
    if (pen.measureText(text).width > element.clientWidth + 1.5) report('cut', { ...control, text });
  }

  const walker = document.createTreeWalker(layer, NodeFilter.SHOW_TEXT);
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    const element = node.parentElement;
    const text = node.textContent?.trim() ?? '';
    if (!element || !/[\p{L}\d]/u.test(text) || element.closest('svg, option') || !isVisible(element))
      continue;
    const range = document.createRange();
    range.selectNodeContents(node);
    const lines = [...range.getClientRects()].filter(({ width }) => width > 1);
    const parts = lines.map((line) => clip(element, line));
    const isCut = parts.some((part) => part.isCut);
    const boxes = parts.filter(({ isSeen }) => isSeen).map(letters);
    const words = { element, text, path: pathOf(element) };
    if (!boxes.length) {
      if (isCut) report('gone', words);
      continue;
    }
    seen.push(words.path);
    const tooltip = element.closest('[title]')?.getAttribute('title');
    // A page's lists may end within a row, but a sheet that ends within a line seems to have no more.
    const isHalved =
      layer.matches('dialog') &&
      parts.some(
        ({ isSeen, top, bottom }, line) => isSeen && bottom - top < (lines[line]?.height ?? 0) * 0.75,
      );
    if ((isCut || isHalved) && !tooltip?.includes(text)) report('cut', words);
    if (!isCut && lines.some((line) => leavesFrame(element, line))) report('outside', words);

    const meets = (a: Box) => (b: Box) =>
      Math.min(a.right, b.right) - Math.max(a.left, b.left) > 1.5 &&
      Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top) > 2;
    const isOver = solid.some(
      (other) =>
        !other.element.contains(element) &&
        !element.contains(other.element) &&
        boxes.some((box) => other.boxes.some(meets(box))),
    );
    if (isOver) report('overlap', words);
    solid.push({ element, boxes });
  }
  return { faults, seen };
}

/**
 * The page's own function for it, which only the settings and the log-in offer. As text, because the tests' compiler would
 * replace the `import`.
 */
const FIND_SET_LOCALE = `(async () => {
  for (const { name } of performance.getEntriesByType('resource'))
    if (/\\/boot-[^/]*\\.js$/.test(name))
      for (const part of Object.values(await import(name)))
        if (typeof part === 'function' && String(part).includes("didn't load")) window.setLocale = part;
})()`;

async function speak(page: Page, locale: Locale): Promise<void> {
  await page.evaluate(async (code) => {
    (window as unknown as { setLocale(code: string): void }).setLocale(code);
    const frame = () => new Promise(requestAnimationFrame);
    while (document.documentElement.lang !== code) await frame();
    // Letters that English lacks come in files of their own, and measured layouts follow a frame later.
    await frame();
    await document.fonts.ready;
    await frame();
    await frame();
  }, locale);
}

/** What has no room in some language, but has in English: each place once, with its texts. */
async function crampedWords(page: Page): Promise<string[]> {
  await page.evaluate(FIND_SET_LOCALE);
  await speak(page, 'en');
  const english = await page.evaluate(measure);
  const known = new Set(english.faults.map(({ kind, path }) => kind + path));
  const found = new Map<string, string[]>();
  for (const { code } of LOCALES.filter(({ code }) => code !== 'en')) {
    await speak(page, code);
    for (const { kind, path, text, classes } of (await page.evaluate(measure)).faults) {
      if (known.has(kind + path) || !english.seen.includes(path)) continue;
      const place = `${kind} ${classes}`;
      found.set(place, [...(found.get(place) ?? []), `${code} “${text}”`]);
    }
  }
  await speak(page, 'en');
  return [...found].map(([place, texts]) => `${place}: ${texts.join(', ')}`);
}

const ACCEPTED: readonly (readonly [what: RegExp, why: string])[] = [
  [/^gone _(tag|on|position|title)_/, 'wraps out of sight where it has no room'],
  [/^(cut|gone) _(clamped|postText|text)_/, 'descriptions end after two or three lines'],
];

/** Looks at one view after another in the smallest window, and collects what has no room there. */
export async function lookForRoom(page: Page) {
  const found: Record<string, string[]> = {};
  await page.emulateMediaFeatures([{ name: 'prefers-reduced-motion', value: 'reduce' }]);
  await page.setViewport({ width: 1100, height: 720 });
  async function look(view: string): Promise<void> {
    const faults = await crampedWords(page);
    const left = faults.filter((fault) => !ACCEPTED.some(([what]) => what.test(fault)));
    if (left.length) found[view] = left;
  }
  return { found, look };
}
