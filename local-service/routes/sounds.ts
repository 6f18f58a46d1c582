/*
 * Serves the soundboard rules, the jumpscare rules and the uploaded files that both use. Records
 * keep files as paths, and the routes turn these into addresses on the way out and back into paths
 * on the way in. Uploads go through the service's upload store first and are then listed in the
 * account; deletion runs the other way, taking the record out before the file.
 */
import { z } from 'zod';
import { DAY_MS, MINUTE_MS } from '#shared/clock.ts';
import type { StoredAccount } from '../accounts.ts';
import { notFound, refuse } from '../errors.ts';
import { changed } from '../merge.ts';
import { completeScare, completeSound } from '../rules.ts';
import type { Service } from '../service.ts';
import { PICTURE, SOUND } from '../uploads.ts';
import { crud } from './crud.ts';
import { formSchema, signedIn } from './route.ts';
import {
  scareCreateSchema,
  scareUpdateSchema,
  soundCreateSchema,
  soundUpdateSchema,
} from './rule-schemas.ts';

const MAX_SOUNDS = 500;
/**
 * At most 60 sound uploads in ten minutes, counted for each account.
 */
const UPLOADS = { limit: 60, windowMs: 10 * MINUTE_MS };

/** Pictures that no scare uses go after a day: until then their editor may still be open. */
async function tidyPictures({ clock, store, uploads }: Service, account: StoredAccount) {
  const shown = new Set(account.scares.map((scare) => scare.mediaUrl));
  // Scares and pictures both hold paths, which is what makes this comparison work; an address in
  // either would make a used picture look unused. Pictures from the general upload route have
  // forScares false and are never tidied.
  const left = account.pictures.filter(
    ({ forScares, path, uploadedAt }) =>
      forScares && !shown.has(path) && clock.now() - Date.parse(uploadedAt) > DAY_MS,
  );
  if (!left.length) return;
  // The records go before the files, so the account doesn't list a picture whose file is already
  // gone.
  account.pictures = account.pictures.filter((picture) => !left.includes(picture));
  store.changed();
  await Promise.all(left.map(({ path }) => uploads.remove(path)));
}

async function takePicture(service: Service, account: StoredAccount, form: FormData, forScares: boolean) {
  // If the upload is refused, this throws and no record is added.
  const { path, name } = await service.uploads.take(form, PICTURE);
  const uploadedAt = new Date(service.clock.now()).toISOString();
  account.pictures.push({ path, uploadedAt, forScares });
  service.store.changed();
  return { url: service.toUrl(path), fileName: name };
}

export const soundRoutes = [
  ...crud('/soundboard-mappings', {
    names: ['mappings', 'mapping'],
    create: soundCreateSchema,
    update: soundUpdateSchema,
    records: ({ account }) => account.sounds,
    // Placed after the input, so a new sound starts switched on whatever was sent.
    make: (input) => completeSound({ ...input, enabled: true }),
    change: (stored, input) => completeSound(changed(stored, input)),
  }),

  ...crud('/jumpscare-mappings', {
    names: ['mappings', 'mapping'],
    create: scareCreateSchema,
    update: scareUpdateSchema,
    records: ({ account }) => account.scares,
    show: (scare, { service }) => ({ ...scare, mediaUrl: service.toUrl(scare.mediaUrl) }),
    make: (input, { service }) =>
      completeScare({
        ...input,
        mediaUrl: service.toPath(input.mediaUrl),
        mediaType: 'image',
        enabled: true,
      }),
    change: (stored, input, { service }) =>
      changed(stored, { ...input, mediaUrl: service.toPath(input.mediaUrl) }),
    // Counts the pictures uploaded for scares, whether or not a scare shows them yet; general
    // uploads are left out.
    beside: ({ account }) => ({
      images: { used: account.pictures.filter(({ forScares }) => forScares).length },
    }),
  }),

  signedIn('POST /jumpscare-media', formSchema, async ({ service, account, body }) => {
    // Tidying has no timer: it happens here, before the new picture is taken. Until the next scare
    // upload, old pictures simply stay.
    await tidyPictures(service, account);
    return takePicture(service, account, body, true);
  }),
  signedIn('POST /media-upload', formSchema, async ({ service, account, body }) => {
    const { url } = await takePicture(service, account, body, false);
    return { url };
  }),
  signedIn('DELETE /media-upload', z.object({ url: z.string() }), async ({ service, account, body }) => {
    // The client knows only the address, so it is turned back into the path under which the
    // picture is recorded.
    const path = service.toPath(body.url);
    const picture = account.pictures.find((other) => other.path === path) ?? notFound('This picture');
    account.pictures = account.pictures.filter((other) => other !== picture);
    service.store.changed();
    await service.uploads.remove(path);
  }),

  signedIn('GET /audio', null, ({ service, account }) => ({
    uploads: account.audio.map(({ path, ...upload }) => ({ ...upload, url: service.toUrl(path) })),
  })),
  signedIn('POST /audio/upload', formSchema, async ({ service, account, body }) => {
    // With 499 sounds one more fits, and with 500 it is refused. This comes before the limiter, so
    // a full account doesn't use up its upload allowance.
    if (account.audio.length >= MAX_SOUNDS) refuse('LIMIT_REACHED', `You can keep ${MAX_SOUNDS} sounds.`);
    service.limiter(`audio:${account.user.id}`, UPLOADS).use();
    const { id, path, name, size } = await service.uploads.take(body, SOUND);
    const createdAt = new Date(service.clock.now()).toISOString();
    // This is the client's view of the sound. The path is added only to the stored record, and the
    // answer carries an address instead.
    const upload = { id, originalName: name, sizeBytes: size, createdAt };
    account.audio.push({ ...upload, path });
    service.store.changed();
    return { upload: { ...upload, url: service.toUrl(path) } };
  }),
  signedIn('DELETE /audio/:id', null, async ({ service, account, params }) => {
    const upload = account.audio.find(({ id }) => id === params.id) ?? notFound('This sound');
    account.audio = account.audio.filter((other) => other !== upload);
    service.store.changed();
    await service.uploads.remove(upload.path);
  }),
];
