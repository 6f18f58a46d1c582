/*
 * Finds an emoji for a gift's name and returns it as a complete SVG text, or null when nothing
 * fits. The emoji set is read from its package once and kept as a map from name to drawing. A
 * gift's name loses its platform prefix, then the whole name and its single words are tried in
 * turn, each translated by a table where the set uses another name.
 */
import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';

/** Words of gifts' names that the emoji set calls otherwise. */
const EMOJI_NAMES: ReadonlyMap<string, string> = new Map(
  Object.entries({
    tiktok: 'mobile-phone',
    gg: 'video-game',
    gamepad: 'video-game',
    gaming: 'joystick',
    'ice-cream-cone': 'soft-ice-cream',
    'finger-heart': 'hand-with-index-finger-and-thumb-crossed',
    'hand-hearts': 'heart-hands',
    'hand-heart': 'heart-hands',
    'heart-me': 'heart-with-ribbon',
    heart: 'red-heart',
    hearts: 'two-hearts',
    love: 'sparkling-heart',
    'love-you': 'love-you-gesture',
    kiss: 'kiss-mark',
    wink: 'winking-face',
    rosa: 'tulip',
    flower: 'cherry-blossom',
    clover: 'four-leaf-clover',
    perfume: 'lotion-bottle',
    confetti: 'confetti-ball',
    party: 'party-popper',
    bravo: 'clapping-hands',
    cheer: 'raising-hands',
    popular: 'fire',
    'money-gun': 'money-with-wings',
    galaxy: 'milky-way',
    universe: 'ringed-planet',
    planet: 'ringed-planet',
    corgi: 'dog-face',
    kitten: 'cat-face',
    ladybird: 'lady-beetle',
    bee: 'honeybee',
    diny: 'sauropod',
    phoenix: 'phoenix-bird',
    cake: 'shortcake',
    pancake: 'pancakes',
    coffee: 'hot-beverage',
    tea: 'teacup-without-handle',
    biscuit: 'cookie',
    juice: 'beverage-box',
    lemonade: 'lemon',
    sugar: 'candy',
    apple: 'red-apple',
    gloves: 'boxing-glove',
    football: 'soccer-ball',
    dice: 'game-die',
    music: 'musical-keyboard',
    ukulele: 'guitar',
    boombox: 'radio',
    speaker: 'speaker-high-volume',
    mic: 'microphone',
    stick: 'magic-wand',
    freestyle: 'man-dancing',
    bracelet: 'ring',
    necklace: 'gem-stone',
    gem: 'gem-stone',
    diamond: 'gem-stone',
    cap: 'billed-cap',
    hat: 'top-hat',
    boots: 'hiking-boot',
    plane: 'small-airplane',
    jet: 'airplane',
    shuttle: 'rocket',
    car: 'racing-car',
    boat: 'sailboat',
    yacht: 'motor-boat',
    lantern: 'red-paper-lantern',
    box: 'wrapped-gift',
    tag: 'label',
    'card-trick': 'joker',
    'traffic-cone': 'construction',
    'snow-globe': 'snowman',
    hype: 'fire',
  }),
);

/**
 * Holds the promise and not the finished map, so gifts asked for while the file is still being
 * read share that one read.
 */
let bodies: Promise<ReadonlyMap<string, string>> | undefined;

/** Read when the first gift is asked for: the set is too large for the bundle. */
async function readEmoji(): Promise<ReadonlyMap<string, string>> {
  // An ES module has no `require` of its own; this one finds the file wherever the package is
  // installed.
  const path = createRequire(import.meta.url).resolve('@iconify-json/fluent-emoji-flat/icons.json');
  const { icons }: { icons: Record<string, { body: string }> } = JSON.parse(await readFile(path, 'utf8'));
  // Keeps the drawings alone, so the rest of the parsed file can be freed.
  return new Map(Object.entries(icons).map(([name, { body }]) => [name, body]));
}

/** A picture of what the gift is, by its whole name or by its last word that has one. */
export async function giftEmoji(pictureName: string): Promise<string | null> {
  bodies ??= readEmoji();
  const emoji = await bodies;
  // The prefix goes only together with its hyphen: "tiktok-rosa" becomes "rosa", while a plain
  // "tiktok" stays and finds its own entry in the table.
  const name = pictureName.replace(/^(tiktok|yt-gift|kick-gift)-/, '');
  // The whole name comes first, so "ice-cream-cone" finds its table entry before "cone" is tried.
  // Then the words follow from last to first, as the last one mostly names the thing: "party-hat"
  // tries "hat", looked up as "top-hat", before "party". A table entry replaces the word, so
  // "cake" is looked up only as "shortcake".
  const body = [name, ...name.split('-').reverse()]
    .map((word) => emoji.get(EMOJI_NAMES.get(word) ?? word))
    .find(Boolean);
  // The set's bodies are bare shapes without an outer element. The wrapper gives them their
  // 32-unit drawing area, shown at 96 pixels, and the namespace that an SVG needs to stand as an
  // image of its own.
  return body
    ? `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32" width="96" height="96">${body}</svg>`
    : null;
}
