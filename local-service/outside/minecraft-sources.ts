import type { Page } from '../pages.ts';
import { download, json } from './answers.ts';
import { tarGz, zip } from './archives.ts';
import { javaRuntime } from './java-runtime.ts';
import { asset, binary } from './release-files.ts';

const MINECRAFT_VERSION = '1.21';
const JAVA = 21;

const jar = (name: string, version: string) =>
  zip([
    { name: 'META-INF/MANIFEST.MF', content: `Manifest-Version: 1.0\nImplementation-Title: ${name}\n` },
    { name: 'version.txt', content: binary(name, version) },
  ]);

const paperJar = asset('paper-1.21-130.jar', jar('Paper', '1.21-130'));

/** The newest build is still being tried out. */
const BUILDS = [
  { id: 131, time: '2026-01-19T12:00:00Z', channel: 'BETA' },
  { id: 130, time: '2025-12-02T12:00:00Z', channel: 'STABLE' },
] as const;

const VIA_VERSION = '5.4.2';
const VIA_PLUGINS = new Map(
  ['ViaVersion', 'ViaBackwards'].map((name) => [
    name,
    asset(`${name}-${VIA_VERSION}.jar`, jar(name, VIA_VERSION)),
  ]),
);

const runtime = (folder: string) => tarGz(javaRuntime(folder, '21.0.10'));
const temurin = asset('OpenJDK21U-jre_x64_linux_hotspot_21.0.10_7.tar.gz', runtime('jdk-21.0.10+7-jre'));
const microsoft = asset('microsoft-jdk-21.0.10-linux-x64.tar.gz', runtime('jdk-21.0.10+7'));

const PAPER = '/outside/paper/v3/projects/paper/versions';
const MICROSOFT = '/outside/microsoft/download-jdk';

export const minecraftPages: readonly Page[] = [
  {
    at: `GET ${PAPER}/:version`,
    answer: ({ params }) =>
      params.version === MINECRAFT_VERSION
        ? json({
            version: {
              id: MINECRAFT_VERSION,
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
      if (params.version !== MINECRAFT_VERSION) return json({ error: 'version_not_found' }, 404);
      const file = {
        name: paperJar.name,
        size: paperJar.bytes.length,
        checksums: { sha256: paperJar.sha256 },
        url: `${service.origin}/outside/paper/v1/objects/${paperJar.sha256}/${paperJar.name}`,
      };
      return json(BUILDS.map((build) => ({ ...build, downloads: { 'server:default': file } })));
    },
  },
  {
    at: `GET /outside/paper/v1/objects/${paperJar.sha256}/${paperJar.name}`,
    answer: () => download(paperJar.bytes),
  },

  {
    at: 'GET /outside/hangar/api/v1/projects/ViaVersion/:name/versions',
    answer({ service, params }) {
      const file = VIA_PLUGINS.get(params.name ?? '');
      if (!file) return json({ message: 'Not found' }, 404);
      const version = (name: string, createdAt: string, channel: string) => ({
        name,
        createdAt,
        channel: { name: channel },
        platformDependencies: { PAPER: ['1.20.6', MINECRAFT_VERSION] },
        downloads: {
          PAPER: {
            fileInfo: { name: file.name, sizeBytes: file.bytes.length, sha256Hash: file.sha256 },
            downloadUrl: `${service.origin}/outside/hangar/files/${file.name}`,
          },
        },
      });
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
      const fits =
        params.major === String(JAVA) && query.get('os') === 'linux' && query.get('architecture') === 'x64';
      const record = (name: string) => ({
        binary: {
          os: 'linux',
          architecture: 'x64',
          image_type: 'jre',
          package: {
            name,
            link: `${service.origin}/outside/adoptium/files/${name}`,
            checksum: temurin.sha256,
            size: temurin.bytes.length,
          },
        },
        release_name: 'jdk-21.0.10+7',
        vendor: 'eclipse',
      });
      // An installer comes first: only archives are of use.
      return json(
        fits ? [record('OpenJDK21U-jre_x64_linux_hotspot_21.0.10_7.rpm'), record(temurin.name)] : [],
      );
    },
  },
  { at: `GET /outside/adoptium/files/${temurin.name}`, answer: () => download(temurin.bytes) },

  {
    at: `GET ${MICROSOFT}/microsoft-jdk-21-linux-x64.tar.gz.sha256sum.txt`,
    answer: () => ({
      type: 'text/plain; charset=utf-8',
      body: `${microsoft.sha256}  ${microsoft.name}\n`,
      shared: true,
    }),
  },
  { at: `GET ${MICROSOFT}/${microsoft.name}`, answer: () => download(microsoft.bytes) },
];
