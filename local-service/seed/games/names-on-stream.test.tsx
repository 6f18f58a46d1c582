/*
 * Renders the command names of all seeds, in each language, on the banner, in the prize pickers
 * and on the mute wheels, and checks how they are broken into lines. Names are translated and
 * given their syllables first. Each label then becomes a pattern of the breaks that are allowed in
 * it, and the shown text has to match it from start to end. Wrong texts are collected and compared
 * with an empty list, so a failing run shows them all at once.
 */
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { BannerOverlayStageV2 } from '#scenes/banner/stage.tsx';
import {
  fitCardLabel,
  fitCarouselLabel,
  fitOrbitHubLabel,
  fitOrbitLabel,
  fitPlateLabel,
  fitReelLabel,
} from '#scenes/lucky/labels/boxes.ts';
import type { LuckyLabelFit } from '#scenes/lucky/labels/fit-label.ts';
import { luckyLettering } from '#scenes/lucky/labels/fit-label.ts';
import { fitWheelLabel } from '#scenes/lucky/labels/wheel-label.ts';
import { MUTE_WHEEL_DESIGN_DEFS } from '#scenes/mute-wheel/designs/table.ts';
import { LetteringContext, muteWheelLettering } from '#scenes/mute-wheel/look.ts';
import { sampleSpin } from '#scenes/mute-wheel/testing/sample-spin.ts';
import { loadSyllables, syllablesOf } from '#scenes/syllables/syllables.ts';
import { bannerItemOf } from '#shared/banner/banner-item.ts';
import { chunkBannerItems } from '#shared/banner/banner-sizes.ts';
import type { Locale } from '#shared/locales.ts';
import { LOCALES } from '#shared/locales.ts';
import { DEFAULT_MUTE_WHEEL_CONFIG } from '#shared/mute-wheel/config.ts';
import { MAX_FRAME_SEGMENTS, MUTE_WHEEL_LIMITS } from '#shared/mute-wheel/limits.ts';
import { MUTE_WHEEL_DESIGNS } from '#shared/mute-wheel/style.ts';
import { textEm } from '#shared/text-width.ts';
import { GAME_SEEDS } from './index.ts';

// Every event's name, in every language and every design.

const dictionaries = import.meta.glob<Record<string, string>>('../../../catalogs/content/*.json', {
  import: 'default',
  eager: true,
});
/**
 * Commands without a name, such as the pizza game's 'mystery', fall out through the empty list.
 * The set keeps a name once even if several games have it, as the GTA seeds do with their shared
 * commands.
 */
const NAMES = new Set(GAME_SEEDS.flatMap(({ commands }) => commands.flatMap(({ name }) => name ?? [])));

/**
 * The syllables of a language have to be loaded before syllablesOf is used for it. A language
 * without a dictionary, or a name missing from it, falls back to the name in the seed.
 */
async function namesIn(language: Locale): Promise<string[]> {
  await loadSyllables(language);
  const translated = dictionaries[`../../../catalogs/content/${language}.json`];
  return Array.from(NAMES, (name) => syllablesOf(language)(translated?.[name] ?? name));
}

/** Katakana words are only broken if they are longer than a narrow line. */
const KANA_WORD = /[ァ-ヶー]{7,}/;
const WIDE = /[\u3040-\u30ff\u4e00-\u9fff]/;
/**
 * Small kana, the long vowel mark and closing punctuation must not begin a line, so no break is
 * allowed in front of them.
 */
const NEVER_FIRST = /[ーぁぃぅぇぉっゃゅょァィゥェォッャュョ、。」）]/;

/** A pattern for what a stage may show of a label. "\n" is a new line of a drawing. */
function shownAs(label: string): string {
  const letters = [...label];
  const isLongKana = KANA_WORD.test(label);
  return letters
    .map((letter, index) => {
      const next = letters[index + 1] ?? '';
      // A soft hyphen may vanish, stay as it is, or become a visible hyphen at the end of a
      // drawing's line. A hyphen anywhere else makes the text fail.
      if (letter === '\u00ad') return '(?:\u00ad|-\n)?';
      if (letter === ' ') return '[ \u00a0\n]';
      if (letter === '-' || letter === '/') return `${letter}[\u200b\u2060\n]?`;
      const plain = letter.replace(/[.*+?^${}()|[\]\\]/, '\\$&');
      const isWithinKana = /^[ァ-ヶー]{2}/.test(letter + next);
      // Japanese and Chinese have no spaces to break at, so a break may follow almost any letter.
      // Two katakana in a row stay together unless the label holds a run of seven or more: 'ピザ'
      // may not be split, a word of eight may. Nothing breaks after an opening bracket.
      const mayBreak = WIDE.test(letter + next) && !NEVER_FIRST.test(next) && !/[「（]/.test(letter);
      return mayBreak && (isLongKana || !isWithinKana) ? `${plain}[\u200b\n]?` : plain;
    })
    .join('');
}

/**
 * Makes invisible characters visible in a failure: '·' is a possible break, '|' one that was made.
 */
const readable = (text: string) => text.replaceAll('\u00ad', '·').replace(/[\u200b\n]/g, '|');
/**
 * The anchors matter: a name cut short, or one that is spread over several texts, matches no
 * alternative.
 */
const patternOf = (labels: readonly string[]) => new RegExp(`^(?:${labels.map(shownAs).join('|')})$`);

/**
 * The markup has these characters escaped, while the patterns are built from the raw names.
 */
const ENTITIES: Record<string, string> = { '&amp;': '&', '&#x27;': "'", '&quot;': '"' };

/** The texts of a page; a drawing's lines are one text. */
const textsOf = (markup: string): string[] =>
  markup
    .replace(/<\/tspan><tspan[^>]*>/g, '\n')
    .replace(/<\/?tspan[^>]*>/g, '')
    .split(/<[^>]*>/)
    .map((text) => text.replace(/&[^;]+;/g, (entity) => ENTITIES[entity] ?? entity));

const LANGUAGES = LOCALES.map(({ code }) => code);

test.each(LANGUAGES)('the banner breaks no name wrongly, and cuts none (%s)', async (language) => {
  const names = await namesIn(language);
  // The carousel's cards are as wide as a scene's.
  const wrong = ['scenes', 'vertical'].flatMap((layout) =>
    chunkBannerItems(names, 5).flatMap((group) => {
      const items = group.map((textOverride, index) =>
        bannerItemOf({ id: `${index}`, trigger: 'follower' }, { override: { textOverride } }),
      );
      const texts = textsOf(
        renderToStaticMarkup(<BannerOverlayStageV2 style={{ layout }} items={items} still />),
      );
      // Built from this group of up to five names only, so a text has to belong to a name that was
      // really rendered.
      const pattern = patternOf(group);
      return texts
        .filter((text) => text && !pattern.test(text))
        .map((text) => `${layout}: ${readable(text)}`);
    }),
  );
  expect(wrong).toEqual([]);
});

const FONT = 'Lilita One';
/**
 * Each entry fits a label the way one design does, with arguments fixed for this test; the key
 * only labels a failure.
 */
const PICKERS: Record<string, (label: string) => LuckyLabelFit> = {
  classic: (label) => fitWheelLabel(label, 45, FONT),
  'crowded classic': (label) => fitWheelLabel(label, 18, FONT),
  orbit: (label) => fitOrbitLabel(label, 8, FONT),
  'orbit’s hub': (label) => fitOrbitHubLabel(label, 8, FONT, 1),
  reel: (label) => fitReelLabel(label, FONT),
  carousel: (label) => fitCarouselLabel(label, true, FONT),
  plate: (label) => fitPlateLabel(label, FONT),
  spotlight: (label) => fitCardLabel(label, 'spotlight', FONT),
  tiles: (label) => fitCardLabel(label, 'tiles', FONT),
};

/** Whether a label would have had room on the lines that show a part of it. */
function hadRoom(label: string, { rows }: LuckyLabelFit): boolean {
  const em = (text: string) => textEm(text, luckyLettering(FONT));
  // The widest row that was shown stands for the room a line has, as the fit itself doesn't tell.
  const lineEm = Math.max(...rows.map(em));
  const lines = [''];
  // Fills lines greedily. The split keeps a space, hyphen or soft hyphen at the end of its part,
  // so joining the parts gives the label back.
  for (const part of label.split(/(?<=[\u00ad -])/)) {
    const longer = lines.at(-1) + part;
    // Measures what would be seen: a space at the end takes no room, a soft hyphen at the end
    // shows as a hyphen.
    const shown = longer.trimEnd() + (longer.endsWith('\u00ad') ? '-' : '');
    if (em(shown) <= lineEm) lines.splice(-1, 1, longer);
    else lines.push(part);
  }
  // Say 'Inspector' was cut to one row that is narrower than the word. The word doesn't fit on the
  // empty first line and goes on a second, which makes 2 lines for 1 row: no room, so the cut is
  // accepted.
  return lines.length <= rows.length;
}

test.each(LANGUAGES)(
  'the prize pickers break no name wrongly, and cut none that has room (%s)',
  async (language) => {
    const names = await namesIn(language);
    const wrong = Object.entries(PICKERS).flatMap(([design, fitLabel]) =>
      names.flatMap((name) => {
        const fit = fitLabel(name);
        // A cut label is only wrong if it had room; a whole one has to match its pattern.
        const isRight = fit.truncated ? !hadRoom(name, fit) : patternOf([name]).test(fit.text);
        return isRight ? [] : `${design}: ${readable(fit.text)} (${readable(name)})`;
      }),
    );
    expect(wrong).toEqual([]);
  },
);

/** Shorter words have room everywhere. */
const LONG_WORD_EM = 5;

test.each(LANGUAGES)('the mute wheels break no name wrongly, and cut none (%s)', async (language) => {
  // Soft hyphens don't count towards the length limit, as they take no place in the name. Of the
  // names that remain, only those with a word of at least 5 em are rendered.
  const names = (await namesIn(language)).filter(
    (name) =>
      name.replaceAll('\u00ad', '').length <= MUTE_WHEEL_LIMITS.segmentLabel &&
      name.split(' ').some((word) => textEm(word) >= LONG_WORD_EM),
  );
  const { style: defaults } = DEFAULT_MUTE_WHEEL_CONFIG;
  // The wheel also shows texts of its own, which would otherwise be reported as wrong names. The
  // muted label is allowed with and without an exclamation mark.
  const own = [...Object.values(defaults.text), `${defaults.text.mutedLabel}!`];
  const wrong = MUTE_WHEEL_DESIGNS.flatMap((design) => {
    const style = { ...defaults, design };
    const { Spinner } = MUTE_WHEEL_DESIGN_DEFS[design];
    // A wheel takes at most MAX_FRAME_SEGMENTS names, so a long list is spread over several wheels
    // for each design.
    return chunkBannerItems(names, MAX_FRAME_SEGMENTS).flatMap((group) => {
      const segments = group.map((label) => ({ label, seconds: 10, weight: 1, color: '#3a86ff' }));
      const markup = renderToStaticMarkup(
        <LetteringContext value={muteWheelLettering(style)}>
          <Spinner style={style} spin={sampleSpin(0, { segments })} progress={1} landed />
        </LetteringContext>,
      );
      const pattern = patternOf([...group, ...own]);
      return textsOf(markup)
        .filter((text) => text && !pattern.test(text))
        .map((text) => `${design}: ${readable(text)}`);
    });
  });
  expect(wrong).toEqual([]);
});
