/*
 * Builds the release files that the download pages offer and keeps them in memory from the moment
 * the module loads. `asset` joins a name to bytes and takes the digest from those bytes, and
 * `RELEASES` groups the assets by repository and tag for the listings. `assetUrl` and
 * `pinnedRuntimes` give addresses and digests for the same assets. Contents that are pinned one by
 * one live in constants, so that the archive and the pinned digest are made from the same text.
 */
import { createHash } from 'node:crypto';
import type { ArchiveFile } from './archives.ts';
import { tarGz, zip } from './archives.ts';
import { javaRuntime } from './java-runtime.ts';

/**
 * `sha256` is bare lowercase hex; a listing that wants a prefix adds it itself.
 */
export interface ReleaseAsset {
  name: string;
  bytes: Buffer;
  sha256: string;
}

/**
 * `repo` is owner and name with a slash between them, which is how the pages put it together from
 * an address.
 */
export interface Release {
  repo: string;
  tag: string;
  publishedAt: string;
  /** In the order in which the host lists them. */
  assets: ReleaseAsset[];
}

export const sha256 = (content: string | Uint8Array): string =>
  createHash('sha256').update(content).digest('hex');

/**
 * The digest is taken here, once. Bytes that were changed afterwards would no longer fit it.
 */
export const asset = (name: string, bytes: Buffer): ReleaseAsset => ({ name, bytes, sha256: sha256(bytes) });

/** Stands for a compiled file: nothing runs it here. */
export const binary = (name: string, version: string): string => `MZ stand-in for ${name} ${version}\n`;

/**
 * A mod is found under the same name in `mods.txt` and `mods.json`, so a new one has to be added
 * in those two places as well.
 */
const luaMod = (name: string): ArchiveFile[] => [
  { name: `ue4ss/Mods/${name}/Scripts/main.lua`, content: `print("${name}")\n` },
  { name: `ue4ss/Mods/${name}/enabled.txt`, content: '' },
];

/**
 * The version goes only into the two DLLs. That is enough to give the developer, plain and
 * Palworld archives different digests, though the rest is the same.
 */
const ue4ss = (version: string): Buffer =>
  zip([
    { name: 'dwmapi.dll', content: binary('dwmapi.dll', version) },
    { name: 'ue4ss/UE4SS.dll', content: binary('UE4SS.dll', version) },
    {
      name: 'ue4ss/UE4SS-settings.ini',
      content:
        '[General]\nbUseUObjectArrayCache = true\n\n[EngineVersionOverride]\nEngineVersionOverride = \n\n[Debug]\nConsoleEnabled = 0\n',
    },
    {
      name: 'ue4ss/Mods/mods.txt',
      content: 'CheatManagerEnablerMod : 1\nConsoleEnablerMod : 1\nKeybinds : 1\n',
    },
    {
      name: 'ue4ss/Mods/mods.json',
      content: JSON.stringify(
        ['CheatManagerEnablerMod', 'ConsoleEnablerMod', 'Keybinds'].map((name) => ({
          mod_name: name,
          mod_enabled: true,
        })),
        null,
        4,
      ),
    },
    ...luaMod('CheatManagerEnablerMod'),
    ...luaMod('ConsoleEnablerMod'),
    ...luaMod('Keybinds'),
  ]);

/**
 * Pinned by the digest of this text and not of the ZIP around it, so a change here changes the
 * pinned build too.
 */
const CHAOS_MOD = binary('ChaosMod.asi', '2.2.1');
/**
 * The version doubles as the release's tag and as part of the pinned address. The three files are
 * pinned separately, next to the digest of their archive.
 */
const CLEO = {
  version: '1.3.3',
  runtime: binary('cleo_redux64.asi', '1.3.3'),
  iniFiles: binary('IniFiles64.cleo', '1.3.3'),
  input: binary('Input64.cleo', '1.3.3'),
};
const ASI_LOADER = { version: '8.2.0', loader: binary('dinput8.dll', '8.2.0') };
/**
 * Used as the tag and within the file names. Each of the two processors gets a `tar.gz` with a
 * Java runtime and an `.msi` of plain text, four assets in all.
 */
const LIBERICA = '21.0.10+10';

const chaosModV = asset(
  'ChaosModV_v2.2.1.zip',
  zip([
    { name: 'ChaosMod.asi', content: CHAOS_MOD },
    { name: 'chaosmod/config.ini', content: '[general]\nNewEffectSpawnTime=30\n' },
    { name: 'chaosmod/effects.ini', content: '' },
  ]),
);
/**
 * The first three entries have to come from `CLEO`, since `pinnedRuntimes` hashes those constants;
 * other text here would no longer match its digests.
 */
const cleoRedux = asset(
  'cleo_redux.zip',
  zip([
    { name: 'cleo_redux64.asi', content: CLEO.runtime },
    { name: 'CLEO/CLEO_PLUGINS/IniFiles64.cleo', content: CLEO.iniFiles },
    { name: 'CLEO/CLEO_PLUGINS/Input64.cleo', content: CLEO.input },
    { name: 'LICENSE.txt', content: 'Free to use.\n' },
  ]),
);
/**
 * Pinned twice: the archive as a whole, and the `dinput8.dll` inside it.
 */
const asiLoader = asset(
  'Ultimate-ASI-Loader_x64.zip',
  zip([
    { name: 'dinput8.dll', content: ASI_LOADER.loader },
    { name: 'license.txt', content: 'Free to use.\n' },
  ]),
);

/**
 * The order matters. Without a tag, the first entry of a repository is taken as its latest
 * release, so a newer one belongs above the older. In the first release the developer archive
 * stands before the plain one, so a client can't just take the first ZIP.
 */
export const RELEASES: readonly Release[] = [
  {
    repo: 'UE4SS-RE/RE-UE4SS',
    tag: 'v3.0.1',
    publishedAt: '2025-11-03T09:00:00Z',
    assets: [asset('zDEV-UE4SS_v3.0.1.zip', ue4ss('3.0.1-dev')), asset('UE4SS_v3.0.1.zip', ue4ss('3.0.1'))],
  },
  {
    repo: 'Brevald/RE-UE4SS',
    tag: 'experimental-palworld',
    publishedAt: '2025-12-12T12:00:00Z',
    assets: [asset('UE4SS_v3.0.1.zip', ue4ss('3.0.1')), asset('UE4SS-Palworld.zip', ue4ss('3.0.1-palworld'))],
  },
  { repo: 'practice/chaos-mod-v', tag: 'v2.2.1', publishedAt: '2025-08-20T18:30:00Z', assets: [chaosModV] },
  {
    repo: 'practice/cleo-redux',
    tag: CLEO.version,
    publishedAt: '2025-06-01T08:00:00Z',
    assets: [cleoRedux],
  },
  {
    repo: 'practice/asi-loader',
    tag: ASI_LOADER.version,
    publishedAt: '2025-09-14T08:00:00Z',
    assets: [asiLoader],
  },
  {
    repo: 'bell-sw/Liberica',
    tag: LIBERICA,
    publishedAt: '2026-01-21T10:00:00Z',
    assets: ['amd64', 'aarch64'].flatMap((processor) => [
      asset(`bellsoft-jdk${LIBERICA}-linux-${processor}.tar.gz`, tarGz(javaRuntime('jdk-21.0.10', LIBERICA))),
      asset(
        `bellsoft-jdk${LIBERICA}-windows-${processor}.msi`,
        Buffer.from(binary('Liberica JDK', LIBERICA)),
      ),
    ]),
  },
];

/**
 * Has to keep the shape of the download page in `sources.ts`. The repository's slash fills two
 * parts of that pattern: `practice/asi-loader` becomes the owner `practice` and the repository
 * `asi-loader`.
 */
const address = (origin: string, { repo, tag }: Pick<Release, 'repo' | 'tag'>, name: string) =>
  `${origin}/outside/releases/${repo}/releases/download/${tag}/${name}`;
/**
 * Needs the release as well as the asset, because two releases hold a `UE4SS_v3.0.1.zip` and only
 * repository and tag tell their addresses apart.
 */
export const assetUrl = (origin: string, release: Release, { name }: ReleaseAsset): string =>
  address(origin, release, name);

/** The builds that games pin, with the digests of what they are made of. */
export const pinnedRuntimes = (origin: string) => ({
  chaosModV: {
    sourceRepo: 'practice/chaos-mod-v',
    tag: 'v2.2.1',
    asset: chaosModV.name,
    sha256: sha256(CHAOS_MOD),
  },
  cleoRedux: {
    version: CLEO.version,
    url: address(origin, { repo: 'practice/cleo-redux', tag: CLEO.version }, cleoRedux.name),
    sha256: cleoRedux.sha256,
    runtimeSha256: sha256(CLEO.runtime),
    iniFilesSha256: sha256(CLEO.iniFiles),
    inputSha256: sha256(CLEO.input),
  },
  ultimateAsiLoader: {
    version: ASI_LOADER.version,
    url: address(origin, { repo: 'practice/asi-loader', tag: ASI_LOADER.version }, asiLoader.name),
    sha256: asiLoader.sha256,
    loaderSha256: sha256(ASI_LOADER.loader),
  },
});
