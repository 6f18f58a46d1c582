/*
 * Finds a downloadable Java archive for a machine's platform and processor at two sources, which
 * both answer with the same asset shape. The Adoptium resolver reads a JSON list of JRE archives;
 * the Microsoft one reads a checksum text and builds the address from the file name in it. Both
 * map the platform and architecture first, and report an unsupported pair or a missing release as
 * NOT_FOUND.
 */
import { z } from 'zod';
import { outsideSources } from '../../engines/loader/outside-sources.ts';
import type { McMachine } from '../machine.ts';
import {
  fetchJson,
  fetchText,
  isNotFound,
  notFound,
  resolveFailed,
  sha256Schema,
  usable,
} from './release-data.ts';

/**
 * The size is optional because the Microsoft checksum text states none.
 */
export const javaRuntimeAsset = z.object({
  vendor: z.enum(['temurin', 'microsoft']),
  url: z.string(),
  sha256: sha256Schema,
  size: z.number().optional(),
  name: z.string(),
  archiveType: z.enum(['zip', 'tar.gz']),
  releaseName: z.string(),
});
export type JavaRuntimeAsset = z.output<typeof javaRuntimeAsset>;

type Names = Partial<Record<string, string>>;
const ADOPTIUM_OS: Names = { win32: 'windows', darwin: 'mac', linux: 'linux' };
const MICROSOFT_OS: Names = { win32: 'windows', darwin: 'macos', linux: 'linux' };
/**
 * Both sources use these names. An architecture outside the table gives undefined, which the
 * resolvers turn into NOT_FOUND before any request.
 */
const SOURCE_ARCH: Names = { x64: 'x64', arm64: 'aarch64' };

/** Installers are listed beside the archives. */
const adoptiumArchive = z.object({
  release_name: z.string().optional().catch(undefined),
  binary: z.object({
    package: z.object({
      link: z.string(),
      name: z.string().regex(/\.(zip|tar\.gz)$/),
      size: z.number(),
      checksum: sha256Schema,
    }),
  }),
});

async function fetchAdoptiumJre(machine: McMachine, major: number, os: string, arch: string) {
  const query = `os=${os}&architecture=${arch}&image_type=jre&vendor=eclipse`;
  const assets = await fetchJson(
    machine,
    `${outsideSources().adoptium}/v3/assets/latest/${major}/hotspot?${query}`,
  );
  if (!Array.isArray(assets)) throw resolveFailed('Adoptium response is not an array');
  // Entries that don't fit the schema, such as an installer named jre.msi, are dropped, so the
  // first one left is an archive with a well-formed digest.
  const [first] = usable(adoptiumArchive, assets);
  if (!first) throw notFound(`No Java ${major} JRE for ${os}/${arch}`);
  const { link, checksum, size, name } = first.binary.package;
  return {
    vendor: 'temurin',
    url: link,
    sha256: checksum,
    size,
    name,
    archiveType: name.endsWith('.zip') ? 'zip' : 'tar.gz',
    releaseName: first.release_name ?? name,
  } satisfies JavaRuntimeAsset;
}

export async function resolveJavaRuntime(machine: McMachine, major: number): Promise<JavaRuntimeAsset> {
  const [os, arch] = [ADOPTIUM_OS[machine.platform], SOURCE_ARCH[machine.arch]];
  if (!os || !arch) throw notFound(`No Java runtime for ${machine.platform}/${machine.arch}`);
  return fetchAdoptiumJre(machine, major, os, arch).catch((error) => {
    // Windows on ARM runs x64 programs too.
    if (os !== 'windows' || arch !== 'aarch64' || !isNotFound(error)) throw error;
    // Only NOT_FOUND leads here; a timeout or a malformed answer to the first request is thrown as
    // it is.
    return fetchAdoptiumJre(machine, major, os, 'x64');
  });
}

async function resolveMicrosoftJdk(machine: McMachine, major: number): Promise<JavaRuntimeAsset> {
  const [os, arch] = [MICROSOFT_OS[machine.platform], SOURCE_ARCH[machine.arch]];
  if (!os || !arch) throw notFound(`No Microsoft OpenJDK for ${machine.platform}/${machine.arch}`);
  const archiveType = os === 'windows' ? 'zip' : 'tar.gz';
  const base = `${outsideSources().microsoftJdk}/download-jdk`;
  const ending = `-${os}-${arch}.${archiveType}`;
  const list = await fetchText(machine, `${base}/microsoft-jdk-${major}${ending}.sha256sum.txt`);
  // A digest, spaces, an optional asterisk and the file name. The dots of the ending are escaped
  // to match literally, the m flag lets the anchors work on each line, and the trailing spaces may
  // include a carriage return.
  const line = `^([0-9a-f]{64})\\s+\\*?(microsoft-jdk-${major}(?:\\.\\d+)*)${ending.replaceAll('.', '\\.')}\\s*$`;
  const [, digest, releaseName] = new RegExp(line, 'im').exec(list) ?? [];
  if (!digest || !releaseName) throw notFound(`No Microsoft OpenJDK ${major} for ${os}/${arch}`);
  // The list is asked for by major version but names the exact release: for 21 it can hold
  // microsoft-jdk-21.0.5, and adding -windows-aarch64.zip gives the file to download.
  const name = releaseName + ending;
  return {
    vendor: 'microsoft',
    url: `${base}/${name}`,
    sha256: digest.toLowerCase(),
    name,
    archiveType,
    releaseName,
  };
}

/** In the order in which they are tried. */
export const JAVA_SOURCES = [
  { label: 'Adoptium', resolve: resolveJavaRuntime },
  { label: 'Microsoft', resolve: resolveMicrosoftJdk },
];
