/*
 * Finds the UE4SS release that a game needs and downloads its archive. fetchLatestUe4ss turns the
 * variant and the config's overrides into a request, checks the answer against a schema and lets
 * pickAsset choose one archive. acquireUe4ssZip wraps that lookup and the download in
 * fetchPersistently, so both belong to the same attempt.
 */
import { z } from 'zod';
import type { Ue4ssConfig, UnrealEngineConfig } from '#shared/engine-config/unreal.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import { CodedError, errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import { downloadFile } from '../../mods/install/mod-download.ts';
import { fetchPage, fetchPersistently } from '../loader/fetch-archive.ts';
import { outsideSources } from '../loader/outside-sources.ts';

type Variant = Ue4ssConfig['variant'];

/** Without a tag: the newest release. */
const VARIANT_DEFAULTS: Readonly<Record<Variant, { repo: string; tag?: string }>> = {
  stock: { repo: 'UE4SS-RE/RE-UE4SS' },
  'brevald-palworld': { repo: 'Brevald/RE-UE4SS', tag: 'experimental-palworld' },
};

/**
 * UNREACHABLE stands for a failed request or an HTTP error status, NO_ARCHIVE for an answer that
 * doesn't fit the schema or lists no .zip.
 */
class Ue4ssSourceError extends CodedError {
  override readonly name = 'Ue4ssSourceError';
}

const releaseSchema = z.object({
  published_at: z.string(),
  assets: z.array(
    z.object({
      name: z.string(),
      browser_download_url: z.string(),
      size: z.number().optional(),
      /** Older releases have none. */
      digest: z.string().nullish(),
    }),
  ),
});

export interface Ue4ssRelease {
  downloadUrl: string;
  /** Also its id, and what the streamer sees as its version. */
  publishedAt: string;
  size?: number;
  sha256?: string;
}

/** A release also holds builds for developers, and for other ways to load it. */
export function pickAsset<T extends { name: string }>(variant: Variant, assets: readonly T[]): T | undefined {
  const archives = assets.filter(({ name }) => /\.zip$/i.test(name));
  // The order of the patterns decides, not that of the assets: a later pattern counts only if the
  // earlier ones match nothing. Without any match the first archive is taken, and without archives
  // the result is undefined.
  const first = (...wanted: RegExp[]) =>
    wanted.map((pattern) => archives.find(({ name }) => pattern.test(name))).find(Boolean) ?? archives[0];
  return variant === 'brevald-palworld'
    ? first(/palworld/i)
    : first(/^UE4SS_v[\d.]+\.zip$/i, /^UE4SS_(?!.*(dev|xinput))/i);
}

export async function fetchLatestUe4ss(ue4ss: Ue4ssConfig): Promise<Ue4ssRelease> {
  const defaults = VARIANT_DEFAULTS[ue4ss.variant];
  const repo = ue4ss.sourceRepo ?? defaults.repo;
  // A config that sets only sourceRepo keeps its variant's default tag, if there is one.
  const tag = ue4ss.sourceTag ?? defaults.tag;
  // Encoding keeps a tag with a slash in one path segment: "a/b" becomes "tags/a%2Fb".
  const which = tag ? `tags/${encodeURIComponent(tag)}` : 'latest';
  const url = `${outsideSources().releases}/repos/${repo}/releases/${which}`;
  const response = await fetchPage(url).catch((error) => {
    throw new Ue4ssSourceError('UNREACHABLE', errorText(error));
  });
  if (!response.ok) {
    throw new Ue4ssSourceError('UNREACHABLE', `${new URL(url).hostname} returned ${response.status}`);
  }
  // A body that isn't JSON becomes null, fails the schema and so ends as NO_ARCHIVE below.
  const release = releaseSchema.safeParse(await response.json().catch(() => null)).data;
  const asset = release && pickAsset(ue4ss.variant, release.assets);
  if (!asset) throw new Ue4ssSourceError('NO_ARCHIVE', `The release of ${repo} has no archive`);
  // A missing digest, or one of another form, leaves sha256 undefined, and the field is then
  // omitted from the result.
  const sha256 = /^sha256:([0-9a-f]{64})$/i.exec(asset.digest ?? '')?.[1];
  return {
    downloadUrl: asset.browser_download_url,
    publishedAt: release.published_at,
    ...(asset.size !== undefined && { size: asset.size }),
    ...(sha256 && { sha256 }),
  };
}

/** Downloads the archive of the release that the game needs, and returns that release. */
export async function acquireUe4ssZip(
  { ue4ss }: Pick<UnrealEngineConfig, 'ue4ss'>,
  gameId: string,
  archive: string,
  signal: AbortSignal,
): Promise<Ue4ssRelease> {
  let url: string | null = null;
  const download = {
    name: 'UE4SS',
    gameId,
    // This is a function so that it reads url when called, after the lookup may have set it.
    facts: () => ({ variant: ue4ss.variant, sourceTag: ue4ss.sourceTag ?? null, url }),
    explain: (reason: string) => fillParams(LOADER_FAILURES.ue4ssNotLoaded, { reason }),
    signal,
  };
  return fetchPersistently(download, async () => {
    // Clearing url first keeps the facts from naming an earlier run's address if this lookup
    // fails.
    url = null;
    const release = await fetchLatestUe4ss(ue4ss);
    url = release.downloadUrl;
    const { size, sha256 } = release;
    await downloadFile(url, archive, { size, sha256, signal });
    return release;
  });
}
