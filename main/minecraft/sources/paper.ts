/*
 * Looks up Paper builds, the Java that a Minecraft version needs, and the plugins that fit it.
 * Each answer arrives as unknown JSON and passes through a schema, which drops unfit entries of a
 * list or rejects the whole answer. A malformed answer ends as RESOLVE_FAILED, while the resolvers
 * that pick a single file report NOT_FOUND when nothing suitable is left.
 */
import { z } from 'zod';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { fillParams } from '#shared/text-key.ts';
import { outsideSources } from '../../engines/loader/outside-sources.ts';
import type { ReleaseFile, Requester } from './release-data.ts';
import { fetchJson, notFound, resolveFailed, sha256Schema, usable } from './release-data.ts';

/**
 * Both are asked for at the same time and returned in this order; if one fails, the whole call
 * fails.
 */
const VIA_PLUGINS = ['ViaVersion', 'ViaBackwards'];

export type PaperBuild = Required<ReleaseFile> & { build: number };
export type PaperVersionInfo = { javaMinimum: number; recommendedFlags: string[] };

/**
 * The schema is a filter as well: a build of another channel, or one without a server download or
 * a well-formed digest, doesn't parse and is dropped.
 */
const stableBuild = z.object({
  id: z.number(),
  channel: z.literal('STABLE'),
  downloads: z.object({
    'server:default': z.object({
      url: z.string(),
      name: z.string(),
      size: z.number(),
      checksums: z.object({ sha256: sha256Schema }),
    }),
  }),
});

/**
 * Flags of another shape become an empty list, but a missing minimum makes the whole record fail.
 */
const versionRecord = z.object({
  version: z.object({
    java: z.object({
      version: z.object({ minimum: z.number() }),
      flags: z.object({ recommended: z.array(z.unknown()) }).catch({ recommended: [] }),
    }),
  }),
});

/**
 * A date that can't be read becomes 1970, so the release sorts behind dated ones instead of
 * dropping out.
 */
const pluginRelease = z.object({
  createdAt: z.coerce.date().catch(new Date(0)),
  channel: z.object({ name: z.literal('Release') }),
  platformDependencies: z.object({ PAPER: z.array(z.unknown()) }),
  downloads: z.object({
    PAPER: z.object({
      downloadUrl: z.string(),
      fileInfo: z.object({ name: z.string(), sizeBytes: z.number(), sha256Hash: sha256Schema }),
    }),
  }),
});

const versionUrl = (version: string) =>
  `${outsideSources().paper}/v3/projects/paper/versions/${encodeURIComponent(version)}`;

/** The newest first. */
export async function listStableBuilds(requester: Requester, version: string): Promise<PaperBuild[]> {
  const builds = await fetchJson(requester, `${versionUrl(version)}/builds`);
  if (!Array.isArray(builds)) throw resolveFailed('Fill builds response is not an array');
  // Sorting by id means that the order of the answer doesn't matter: builds 1, 9 and 2, with 9 in
  // beta, come out as 2, 1.
  return usable(stableBuild, builds)
    .sort((a, b) => b.id - a.id)
    .map(({ id, downloads }) => {
      // Lifts the digest to the same level as url, name and size. Fields that the schema doesn't
      // declare are gone by now, so nothing else is spread into the result.
      const { checksums, ...file } = downloads['server:default'];
      return { build: id, ...file, ...checksums };
    });
}

export async function resolvePaperBuild(requester: Requester, version: string): Promise<PaperBuild> {
  const [newest] = await listStableBuilds(requester, version);
  if (!newest) throw notFound(fillParams(MINECRAFT_FAILURES.noPaper, { version }));
  return newest;
}

export async function resolvePaperVersionInfo(
  requester: Requester,
  version: string,
): Promise<PaperVersionInfo> {
  // A record that doesn't parse has no data, so the chain gives undefined instead of throwing.
  // Errors of the request itself pass through.
  const java = versionRecord.safeParse(await fetchJson(requester, versionUrl(version))).data?.version.java;
  if (!java) throw resolveFailed('Fill version response has no java.version.minimum');
  // Flags that aren't strings are left out one by one.
  return { javaMinimum: java.version.minimum, recommendedFlags: usable(z.string(), java.flags.recommended) };
}

async function resolveViaPlugin(
  requester: Requester,
  name: string,
  version: string,
): Promise<Required<ReleaseFile>> {
  // At most ten releases come back, so the newest is chosen among those.
  const query = new URLSearchParams({
    platform: 'PAPER',
    channel: 'Release',
    platformVersion: version,
    limit: '10',
    offset: '0',
  });
  const url = `${outsideSources().hangar}/api/v1/projects/ViaVersion/${name}/versions?${query}`;
  const page = z.object({ result: z.array(z.unknown()) }).safeParse(await fetchJson(requester, url)).data;
  if (!page) throw resolveFailed('Hangar versions response has no result array');
  // A release stays only if its own list holds exactly this version: 1.21 doesn't match an entry
  // of 1.21.1.
  const [newest] = usable(pluginRelease, page.result)
    .filter(({ platformDependencies }) => platformDependencies.PAPER.includes(version))
    .sort((a, b) => b.createdAt.getTime() - a.createdAt.getTime());
  if (!newest) throw notFound(fillParams(MINECRAFT_FAILURES.noPlugin, { name, version }));
  const { downloadUrl, fileInfo } = newest.downloads.PAPER;
  return { url: downloadUrl, name: fileInfo.name, sha256: fileInfo.sha256Hash, size: fileInfo.sizeBytes };
}

/** The plugins that let players with other versions of Minecraft join. */
export const resolveViaPlugins = (requester: Requester, version: string): Promise<Required<ReleaseFile>[]> =>
  Promise.all(VIA_PLUGINS.map((name) => resolveViaPlugin(requester, name, version)));
