import { createHash } from 'node:crypto';
import type { MadeFile } from '#node/testing/make-zip.ts';
import { makeZip } from '#node/testing/make-zip.ts';
import type { GameFacts } from '../../testing/game-folder.ts';
import { gameFolder } from '../../testing/game-folder.ts';
import type { GtaFinders } from '../detect.ts';
import { createGtaHandler } from '../gta-handler.ts';

export const sha256 = (content: string | Buffer): string =>
  createHash('sha256').update(content).digest('hex');

/** A game that Steam has, and no other launcher. */
export const gtaFolder = (
  facts: GameFacts,
  files: Readonly<Record<string, string>>,
  find: Partial<GtaFinders> = {},
) =>
  gameFolder(
    (steam) =>
      createGtaHandler({
        ...steam,
        listEpicInstalledApps: async () => [],
        findEpicGameInstallPathByAppName: async () => null,
        findEpicAppByInstallPath: async () => null,
        findRockstarGtaInstallPath: async () => null,
        ...find,
      }),
    facts,
    files,
  );
export type GtaFolder = Awaited<ReturnType<typeof gtaFolder>>;

const SITE = 'https://www.dev-c.com';
const PAGE = `${SITE}/gtav/scripthookv/`;

/** The site's page with its present release. */
export async function publishScriptHook({ serve }: Pick<GtaFolder, 'serve'>, version: string): Promise<void> {
  const names = ['ScriptHookV.dll', 'dinput8.dll', 'xinput1_4.dll', 'args.txt'];
  const files = names.map((name) => ({ name: `bin/${name}`, content: `${name} ${version}` }));
  serve(`${SITE}/files/ScriptHookV_${version}.zip`, await makeZip([...files, { name: 'readme.txt' }]));
  const links = ['files/ScriptHookV_SDK_1.zip', `files/ScriptHookV_${version}.zip`];
  serve(PAGE, () => new Response(links.map((link) => `<a href="${link}">x</a>`).join('\n')));
}

const CHAOS_MOD = 'practice/chaos';
export const chaosModPin = (tag: string) => ({
  sourceRepo: CHAOS_MOD,
  tag,
  asset: 'chaos.zip',
  sha256: sha256(`plugin ${tag}`).toUpperCase(),
});

export async function publishChaosMod({ serve }: Pick<GtaFolder, 'serve'>, tag: string): Promise<void> {
  const files: MadeFile[] = [
    { name: 'ChaosMod.asi', content: `plugin ${tag}` },
    { name: 'chaosmod/config.ini', content: `settings ${tag}` },
    { name: 'chaosmod/effects.ini', content: `effects ${tag}` },
    { name: 'docs/readme.txt' },
  ];
  serve(`https://github.com/${CHAOS_MOD}/releases/download/${tag}/chaos.zip`, await makeZip(files));
}
