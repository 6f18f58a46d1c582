/*
 * Gathers the pages that play the outside hosts: releases, a script hook's site, speech and
 * avatars, with the Minecraft and font pages spread in from their own files. For a release,
 * `releaseOf` finds the entry that the address names and `releaseRecord` describes it. The links
 * in that record lead to the download page here, which finds the same entry again and sends its
 * bytes.
 */
import { avatarPng } from '../art/png.ts';
import type { Page, PageCall } from '../pages.ts';
import { babble } from '../speech/babble.ts';
import { download, json } from './answers.ts';
import { zip } from './archives.ts';
import { fontPages } from './fonts.ts';
import { minecraftPages } from './minecraft-sources.ts';
import type { Release } from './release-files.ts';
import { assetUrl, binary, RELEASES } from './release-files.ts';

const releaseRecord = (origin: string, release: Release) =>
  json({
    tag_name: release.tag,
    published_at: release.publishedAt,
    assets: release.assets.map((asset) => ({
      name: asset.name,
      size: asset.bytes.length,
      digest: `sha256:${asset.sha256}`,
      browser_download_url: assetUrl(origin, release, asset),
    })),
  });

/**
 * Without a tag the first entry of the repository is the answer, which is what makes it the
 * latest. With one, the tag has to be equal.
 */
const releaseOf = ({ params }: PageCall, tag?: string) =>
  RELEASES.find(
    ({ repo, ...release }) => repo === `${params.owner}/${params.repo}` && (!tag || release.tag === tag),
  );

const RELEASE = '/outside/releases/repos/:owner/:repo/releases';
const SCRIPT_HOOK = 'ScriptHookV_1.0.3351.0.zip';

/**
 * The DLLs lie under `bin/` among other files, so a client has to pick out what it needs.
 */
const scriptHook = zip(
  ['bin/ScriptHookV.dll', 'bin/dinput8.dll', 'bin/xinput1_4.dll', 'bin/args.txt', 'readme.txt'].map(
    (name) => ({
      name,
      content: binary(name, '1.0.3351.0'),
    }),
  ),
);

export const outsidePages: readonly Page[] = [
  {
    at: `GET ${RELEASE}/latest`,
    answer(call) {
      const release = releaseOf(call);
      return release ? releaseRecord(call.service.origin, release) : json({ message: 'Not Found' }, 404);
    },
  },
  {
    at: `GET ${RELEASE}/tags/:tag`,
    answer(call) {
      const release = releaseOf(call, call.params.tag);
      return release ? releaseRecord(call.service.origin, release) : json({ message: 'Not Found' }, 404);
    },
  },
  {
    at: 'GET /outside/releases/:owner/:repo/releases/download/:tag/:asset',
    answer(call) {
      // A wrong repository, tag or file name all end in null here, where the listings answer with
      // a JSON 404.
      const asset = releaseOf(call, call.params.tag)?.assets.find(({ name }) => name === call.params.asset);
      return asset ? download(asset.bytes) : null;
    },
  },

  {
    at: 'GET /outside/scripthookv/gtav/scripthookv/',
    // The SDK is linked before the real download, so a client has to choose by name and not take
    // the first link.
    answer: () => ({
      type: 'text/html; charset=utf-8',
      body: `<!doctype html><title>Script Hook V</title>
<a href="/outside/scripthookv/files/ScriptHookV_SDK_1.0.617.1a.zip">SDK</a>
<a href="/outside/scripthookv/files/${SCRIPT_HOOK}">Download</a>`,
      shared: true,
    }),
  },
  { at: `GET /outside/scripthookv/files/${SCRIPT_HOOK}`, answer: () => download(scriptHook) },

  ...minecraftPages,

  {
    at: 'POST /outside/speech/api/generation',
    async answer({ request, readText }) {
      // Any token passes, but there has to be one; this is settled before the body is read.
      if (!/^Bearer \S+$/.test(request.headers.authorization ?? ''))
        return json({ error: 'Unauthorized' }, 401);
      const { text } = JSON.parse(await readText());
      // The sound travels as base64 text inside the JSON. `String` lets a number pass as text too.
      return json({ data: babble(String(text)).toString('base64') });
    },
  },

  ...fontPages,
  {
    at: 'GET /outside/avatars/9.x/initials/png',
    // The picture depends on the seed alone, and a missing seed counts as an empty one.
    answer: ({ query }) => ({ type: 'image/png', body: avatarPng(query.get('seed') ?? ''), shared: true }),
  },
];
