/*
 * Answers requests for files: uploads, ticket attachments, pictures and sounds made from the name
 * in the path, and mod archives. An answer that finds nothing returns an empty value instead of a
 * page. Attachments and mod downloads carry a signature in the path, which is checked before
 * anything is looked up. What is drawn or built from a name goes through file(), which lets
 * browsers keep it, while stored uploads and signed mod archives are sent without that header.
 */
import { giftEmoji } from '../art/gift-emoji.ts';
import type { PictureKind } from '../art/pictures.ts';
import { avatarPicture, giftPicture, picture } from '../art/pictures.ts';
import { cardPicture, ghostPicture } from '../art/png.ts';
import { soundFile } from '../art/sounds.ts';
import { modFileName } from '../catalogue.ts';
import { BROKEN_ARCHIVES, modArchive } from '../mod-archives.ts';
import { zip } from '../outside/archives.ts';
import type { Page, PageAnswer } from '../pages.ts';
import { GAME_LOOKS } from '../seed/game-looks.ts';

/**
 * Both signed routes give this answer whenever the signature doesn't fit, whatever the reason.
 */
const EXPIRED: PageAnswer = {
  status: 403,
  type: 'text/plain',
  body: 'This link has expired.',
  shared: true,
};
/**
 * 86400 seconds are one day.
 */
const CACHED = { 'cache-control': 'public, max-age=86400' };
const file = (type: string, body: string | Uint8Array): PageAnswer => ({
  type,
  body,
  shared: true,
  headers: CACHED,
});
const svg = (body: string) => file('image/svg+xml', body);
/**
 * Drops one ending of lower-case letters: 'Bell.wav' becomes 'Bell' and 'a.b.png' becomes 'a.b'.
 * An ending with a digit or a capital stays, and a missing name becomes ''.
 */
const nameOf = (path: string | undefined) => (path ?? '').replace(/\.[a-z]+$/, '');

/** Drawing a card takes longer than sending it. */
const cards = new Map<string, Buffer>();
/**
 * The map keeps what it has drawn for as long as the process runs. Its caller asks for a card only
 * after finding it in the catalogue, which bounds how far the map can grow.
 */
function card(seed: string): Buffer {
  const drawn = cards.get(seed) ?? cardPicture(seed);
  cards.set(seed, drawn);
  return drawn;
}

export const filePages: readonly Page[] = [
  {
    at: 'GET /files/:id/:name',
    async answer({ service, params }) {
      const stored = await service.uploads.read(params.id ?? '');
      return stored && { type: stored.type, body: stored.bytes, shared: true };
    },
  },

  {
    at: 'GET /attachments/:signature/:id/:name',
    async answer({ service, params: { signature = '', id = '' } }) {
      // The signature belongs to the attachment id; the name in the path isn't read.
      if (!service.signatures.fits(signature, id)) return EXPIRED;
      // No account comes with this request, so the tickets of all accounts are searched.
      const messages = service.store.state.accounts
        .flatMap(({ tickets }) => tickets)
        .flatMap((ticket) => ticket.messages);
      const attachment = messages.flatMap(({ attachments }) => attachments).find((other) => other.id === id);
      // The upload's id is the third part of the path: '/files/abc/cat.png' splits into '',
      // 'files', 'abc' and 'cat.png', and index 2 is 'abc'.
      const stored = await service.uploads.read(attachment?.path.split('/')[2] ?? '');
      if (stored) return { type: stored.type, body: stored.bytes, shared: true };
      // An attachment that is known but has no stored bytes still gets an answer made from its
      // file name: the name itself as text, or a picture drawn from it. An unknown id gives null.
      if (attachment?.contentType === 'text/plain')
        return file('text/plain', Buffer.from(attachment.fileName));
      return attachment ? file('image/png', ghostPicture(attachment.fileName)) : null;
    },
  },

  {
    at: 'GET /art/game/:slug/:kind',
    answer({ service, params: { slug = '', kind } }) {
      const known = service.catalogue.games.some((game) => game.modSlug === slug);
      // Object.hasOwn keeps a slug such as 'constructor' from finding something on the object's
      // prototype. A known game without a look is still drawn, with look undefined.
      const look = Object.hasOwn(GAME_LOOKS, slug) ? GAME_LOOKS[slug] : undefined;
      return known ? svg(picture(slug, nameOf(kind) as PictureKind, look)) : null;
    },
  },
  {
    at: 'GET /art/gift/:name',
    async answer({ params }) {
      const name = nameOf(params.name);
      // The drawn gift picture is used when there is no emoji for the name.
      return svg((await giftEmoji(name)) ?? giftPicture(name));
    },
  },
  { at: 'GET /art/avatar/:name', answer: ({ params }) => svg(avatarPicture(nameOf(params.name))) },
  { at: 'GET /art/news/:name', answer: ({ params }) => svg(picture(nameOf(params.name), 'news')) },
  {
    at: 'GET /art/scare/:name',
    answer: ({ params }) => file('image/png', ghostPicture(nameOf(params.name))),
  },
  {
    at: 'GET /art/sound/:name',
    answer({ params }) {
      const sound = soundFile(nameOf(params.name));
      return sound && file('audio/wav', sound);
    },
  },
  {
    at: 'GET /banner-overlays/commands/:slug/:card',
    answer({ service, params }) {
      // The path is put together again because it must equal the bannerImageUrl of one of the
      // game's commands exactly. Otherwise nothing is drawn or kept.
      const path = `/banner-overlays/commands/${params.slug}/${params.card}`;
      const game = service.catalogue.games.find(({ modSlug }) => modSlug === params.slug);
      const known =
        game && service.catalogue.commands(game.id).some(({ bannerImageUrl }) => bannerImageUrl === path);
      return known ? file('image/png', card(`${params.slug} ${params.card}`)) : null;
    },
  },

  {
    at: 'GET /object/public/mods/:file',
    answer: () => ({ status: 403, type: 'text/plain', body: 'Ask for a download link.', shared: true }),
  },
  {
    at: 'GET /mods/broken/:file',
    // A path such as /mods/broken/x.zip also fits the pattern of the signed download below, with
    // 'broken' as its signature, so the order of the two entries matters wherever pages are tried
    // in turn.
    answer({ params: { file: name = '' } }) {
      const contents = Object.hasOwn(BROKEN_ARCHIVES, name) ? BROKEN_ARCHIVES[name] : undefined;
      return contents ? file('application/zip', zip(contents)) : null;
    },
  },
  {
    at: 'GET /mods/:signature/:file',
    answer({ service, params: { signature = '', file: name = '' } }) {
      // The name must be the one that the mod-download route signed, which is modFileName of the
      // game.
      if (!service.signatures.fits(signature, name)) return EXPIRED;
      // modFileUrl is looked at again here, so a link handed out earlier finds nothing once the
      // game has no mod.
      const game = service.catalogue.games.find(
        (candidate) => candidate.modFileUrl && modFileName(candidate) === name,
      );
      const archive = game && modArchive(game, service.catalogue.mapVersions.get(game.id));
      return archive ? { type: 'application/zip', body: archive, shared: true } : null;
    },
  },
];
