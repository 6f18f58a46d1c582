/*
 * Answers for the places that a Minecraft server's parts come from: Paper, the Via plugins and two
 * Java vendors. The archives are built once, when the module loads, so the sizes and digests in
 * the listings come from the very bytes that the download pages hand out. A caller asks a listing
 * page first and follows the link in it, which is built on the service's own origin. The Microsoft
 * page has no listing: the file name alone decides between the archive and its digest.
 */
import type { Page } from '../pages.ts';
import { download, json } from './answers.ts';
import { tarGz, zip } from './archives.ts';
import { javaRuntime } from './java-runtime.ts';
import { asset, binary, sha256 } from './release-files.ts';

const JAVA = 21;

/**
 * Name and version go into the content, so JARs of different versions have different bytes and
 * digests.
 */
const jar = (name: string, version: string) =>
  zip([
    { name: 'META-INF/MANIFEST.MF', content: `Manifest-Version: 1.0\nImplementation-Title: ${name}\n` },
    { name: 'version.txt', content: binary(name, version) },
  ]);

/** By Minecraft version. The seeded games name the first; the Via plugins don't list the last one yet. */
const PAPER_JARS = new Map(
  ['1.21', '1.21.4', '1.22'].map((version) => [
    version,
    asset(`paper-${version}-130.jar`, jar('Paper', `${version}-130`)),
  ]),
);

/** The newest build is still being tried out. */
const BUILDS = [
  { id: 131, time: '2026-01-19T12:00:00Z', channel: 'BETA' },
  { id: 130, time: '2025-12-02T12:00:00Z', channel: 'STABLE' },
] as const;

const VIA_VERSION = '5.4.2';
/**
 * Keyed by project name, as the listing is asked; the files page has to search by file name
 * instead.
 */
const VIA_PLUGINS = new Map(
  ['ViaVersion', 'ViaBackwards'].map((name) => [
    name,
    asset(`${name}-${VIA_VERSION}.jar`, jar(name, VIA_VERSION)),
  ]),
);

/** One script for every machine but Windows, which runs none. */
const runtime = (folder: string) => tarGz(javaRuntime(folder, '21.0.10'));
const TEMURIN = runtime('jdk-21.0.10+7-jre');
const MICROSOFT_JDK = runtime('jdk-21.0.10+7');
/**
 * Both vendors' words for the Mac are not needed at once: Adoptium callers may say either `mac` or
 * `macos`. Any other system gets an empty list.
 */
const SYSTEMS = ['linux', 'mac', 'macos'];

const PAPER = '/outside/paper/v3/projects/paper/versions';

export const minecraftPages: readonly Page[] = [
  {
    at: `GET ${PAPER}/:version`,
    // Checks the same map that the builds page reads, so both know the same versions; 1.20 gets a
    // 404 from either.
    answer: ({ params }) =>
      PAPER_JARS.has(params.version ?? '')
        ? json({
            version: {
              id: params.version,
              java: {
                version: { minimum: JAVA },
                flags: { recommended: ['-XX:+UseG1GC', '-XX:MaxGCPauseMillis=200'] },
              },
            },
            builds: BUILDS.map(({ id }) => id),
          })
        : json({ error: 'version_not_found' }, 404),
  },
  {
    at: `GET ${PAPER}/:version/builds`,
    answer({ service, params }) {
      const paperJar = PAPER_JARS.get(params.version ?? '');
      if (!paperJar) return json({ error: 'version_not_found' }, 404);
      // Made once per version and shared by both builds, whose entries differ only in id, time and
      // channel.
      const file = {
        name: paperJar.name,
        size: paperJar.bytes.length,
        checksums: { sha256: paperJar.sha256 },
        url: `${service.origin}/outside/paper/v1/objects/${paperJar.sha256}/${paperJar.name}`,
      };
      // The beta stays first, so a caller that wants a stable build has to look at the channel
      // rather than take the first entry.
      return json(BUILDS.map((build) => ({ ...build, downloads: { 'server:default': file } })));
    },
  },
  ...[...PAPER_JARS.values()].map(({ sha256, name, bytes }) => ({
    at: `GET /outside/paper/v1/objects/${sha256}/${name}`,
    // Each JAR has a page of its own with its digest in the address, so the answer needs no
    // lookup.
    answer: () => download(bytes),
  })),

  {
    at: 'GET /outside/hangar/api/v1/projects/ViaVersion/:name/versions',
    answer({ service, params }) {
      const file = VIA_PLUGINS.get(params.name ?? '');
      if (!file) return json({ message: 'Not found' }, 404);
      // Both entries point at the same file; only name, date and channel tell them apart.
      const version = (name: string, createdAt: string, channel: string) => ({
        name,
        createdAt,
        channel: { name: channel },
        platformDependencies: { PAPER: ['1.20.6', '1.21', '1.21.4'] },
        downloads: {
          PAPER: {
            fileInfo: { name: file.name, sizeBytes: file.bytes.length, sha256Hash: file.sha256 },
            downloadUrl: `${service.origin}/outside/hangar/files/${file.name}`,
          },
        },
      });
      // The snapshot comes first, so the order alone doesn't lead to the release.
      const result = [
        version(`${VIA_VERSION}-SNAPSHOT`, '2026-01-15T10:00:00Z', 'Snapshot'),
        version(VIA_VERSION, '2025-11-20T10:00:00Z', 'Release'),
      ];
      return json({ pagination: { limit: 10, offset: 0, count: result.length }, result });
    },
  },
  {
    at: 'GET /outside/hangar/files/:name',
    answer({ params }) {
      const file = [...VIA_PLUGINS.values()].find(({ name }) => name === params.name);
      return file ? download(file.bytes) : null;
    },
  },

  {
    at: 'GET /outside/adoptium/v3/assets/latest/:major/hotspot',
    answer({ service, params, query }) {
      // A missing parameter becomes an empty string. For the system that means no match, and so an
      // empty list.
      const [os = '', architecture = ''] = [query.get('os') ?? '', query.get('architecture') ?? ''];
      // The version in the address is text, so the number is turned into text before comparing:
      // '21' passes, '17' gets an empty list and not an error.
      if (params.major !== String(JAVA) || !SYSTEMS.includes(os)) return json([]);
      // The name repeats what was asked: Linux on x64 with `tar.gz` gives
      // `OpenJDK21U-jre_x64_linux_hotspot_21.0.10_7.tar.gz`. Checksum and size fit every such
      // name, because the files page sends the same archive whatever it is called.
      const record = (ending: string) => {
        const name = `OpenJDK21U-jre_${architecture}_${os}_hotspot_21.0.10_7.${ending}`;
        const link = `${service.origin}/outside/adoptium/files/${name}`;
        return {
          binary: {
            os,
            architecture,
            image_type: 'jre',
            package: { name, link, checksum: sha256(TEMURIN), size: TEMURIN.length },
          },
          release_name: 'jdk-21.0.10+7',
          vendor: 'eclipse',
        };
      };
      // An installer comes first: only archives are of use.
      return json([record('pkg'), record('tar.gz')]);
    },
  },
  { at: 'GET /outside/adoptium/files/:name', answer: () => download(TEMURIN) },

  {
    at: 'GET /outside/microsoft/download-jdk/:file',
    answer({ params: { file = '' } }) {
      // `microsoft-jdk-21-linux-x64.tar.gz` gives version `21` and system `linux-x64`; with
      // `.sha256sum.txt` behind it, `wantsDigest` is set as well. A name that doesn't match leaves
      // them all undefined.
      const [, version, system, wantsDigest] =
        /^microsoft-jdk-(21(?:\.0\.10)?)-((?:linux|macos)-\w+)\.tar\.gz(\.sha256sum\.txt)?$/.exec(file) ?? [];
      if (!version) return null;
      if (!wantsDigest) return download(MICROSOFT_JDK);
      // The digest, two spaces and a file name, as `sha256sum` prints them. The name carries the
      // full version even if the short `21` was asked for.
      return {
        type: 'text/plain; charset=utf-8',
        body: `${sha256(MICROSOFT_JDK)}  microsoft-jdk-21.0.10-${system}.tar.gz\n`,
        shared: true,
      };
    },
  },
];
