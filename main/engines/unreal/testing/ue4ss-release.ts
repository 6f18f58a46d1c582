/*
 * Builds a UE4SS release for tests and serves it under the address that the stock variant asks
 * for. publishUe4ss zips the files, serves the archive, and then serves a release answer whose
 * size and digest fit those bytes.
 */
import { createHash } from 'node:crypto';
import type { MadeFile } from '#node/testing/make-zip.ts';
import { makeZip } from '#node/testing/make-zip.ts';

const RELEASE = 'https://api.github.com/repos/UE4SS-RE/RE-UE4SS/releases/latest';

/**
 * The key bCache stands in two sections, with different spacing and once with a trailing remark,
 * and Engine has no value, so patches meet all these forms.
 */
export const SETTINGS = '[General]\nbCache = true ; fast\n[Debug]\nbCache=1\nEngine = \n';

/** What a release holds, as far as the application cares. */
export const ue4ssFiles = (version: string, home = 'ue4ss/'): MadeFile[] => [
  { name: 'dwmapi.dll', content: `proxy ${version}` },
  { name: `${home}UE4SS.dll`, content: `library ${version}` },
  { name: `${home}UE4SS-settings.ini`, content: SETTINGS },
  { name: `${home}Mods/Keybinds/Scripts/main.lua`, content: version },
  { name: `${home}Mods/mods.txt`, content: 'Cheats : 1\r\n\r\n; Built-in keybinds\r\nKeybinds : 1\r\n' },
  { name: `${home}Mods/mods.json`, content: '[{"mod_name":"Cheats","mod_enabled":true}]' },
];

type Serve = (url: string, content: Uint8Array | (() => Response)) => void;

/**
 * By default the date doubles as the version in the files' contents: 'v1' gives a library with the
 * content "library v1".
 */
export async function publishUe4ss(
  serve: Serve,
  published_at: string,
  files: readonly MadeFile[] = ue4ssFiles(published_at),
): Promise<void> {
  const archive = await makeZip(files);
  const sha256 = createHash('sha256').update(archive).digest('hex');
  // The date in the path gives each published version an archive address of its own.
  const url = `https://files.example/${published_at}/UE4SS_v3.0.1.zip`;
  serve(url, archive);
  const asset = { name: 'UE4SS_v3.0.1.zip', browser_download_url: url, size: archive.length };
  const assets = [{ ...asset, digest: `sha256:${sha256}` }];
  // A function makes a new Response per request, since a body can be read only once.
  serve(RELEASE, () => Response.json({ published_at, assets }));
}
