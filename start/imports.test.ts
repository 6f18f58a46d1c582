/*
 * Checks the borders between folders in two ways. For the linter's rules it writes a small file
 * for each import into a temporary repository with a copy of biome.json, lints them all once while
 * this file loads, and then looks up each one in the report. Relative imports that leave their
 * folder, and use of the bridge's global, are searched for as text in the sources that git tracks.
 */
import { execFileSync } from 'node:child_process';
import { cpSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, posix } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { runTool } from './tools.mjs';

type Report = { diagnostics: { category: string; location: { path: string } }[] };

const root = process.cwd();
const sandbox = mkdtempSync(join(tmpdir(), 'kelvori-lint-'));
cpSync(join(root, 'biome.json'), join(sandbox, 'biome.json'));
execFileSync('git', ['init', '-q', sandbox]);
afterAll(() => rmSync(sandbox, { recursive: true, force: true }));

/** A folder, an import that it may not have, and one that it may. */
const RULES: [string, string, string][] = [
  ['shared', 'react', 'zod'],
  ['shared', 'node:fs', './result.ts'],
  ['scenes', '#launcher/kit/text.ts', '#shared/result.ts'],
  ['bridge', '#main/app/push.ts', '#shared/result.ts'],
  ['launcher/system', '#main/live/live.ts', '#launcher/data/api.ts'],
  ['launcher/pages/home', '#main/live/live.ts', '#scenes/wheel.ts'],
  ['launcher/pages/home', '#launcher/pages/game/index.tsx', '#launcher/features/live/live-handle.ts'],
  ['launcher/pages/home', '#launcher/system/app.tsx', '#launcher/testing/render-page.tsx'],
  ['launcher/pages/home', '#launcher/data/api.ts', '#launcher/data/games.ts'],
  ['launcher/features/live', '#launcher/pages/game/index.tsx', '#launcher/kit/text.ts'],
  ['launcher/features/live', '#launcher/system/app.tsx', '#launcher/testing/render-page.tsx'],
  ['launcher/features/live', '#launcher/data/api.ts', '#launcher/data/games.ts'],
  ['launcher/data', '#launcher/features/live/live-handle.ts', '#launcher/kit/text.ts'],
  ['launcher/kit', '#launcher/data/games.ts', '#shared/cx.ts'],
  ['node', '#main/live/live.ts', '#shared/result.ts'],
  ['runtime/chromium', '#main/live/live.ts', '#bridge/bridge.ts'],
  ['runtime/chromium', 'electron', 'puppeteer-core'],
  ['runtime/electron', '#main/live/live.ts', 'electron'],
  ['main/live', '#runtime/chromium/index.ts', '#runtime/runtime.ts'],
  ['main/live', '#local-service/index.ts', '#node/files.ts'],
  ['main/live', '../wiring/parts.ts', '../service/catalogue.ts'],
  ['local-service', '#main/live/live.ts', '#scenes/wheel.ts'],
  ['local-service', '#runtime/chromium/index.ts', 'ws'],
  ['local-service', '#launcher/kit/text.ts', '#catalogs/content/de.json'],
];

/**
 * Hex turns any import into a plain file name: "ws" gives probe-7773.ts, and the slashes and
 * colons of others disappear. Writing and looking up both go through here, so the names agree.
 */
const probeOf = (folder: string, target: string) =>
  `${folder}/probe-${Buffer.from(target).toString('hex')}.ts`;

/** One run of the linter over a file for each import; returns the files whose import it refuses. */
function lintProbes(): string[] {
  // Folders recur in the rules, which the recursive mkdir allows. The imported modules don't exist
  // in the sandbox; only the text of the import matters.
  for (const [folder, ...targets] of RULES) {
    mkdirSync(join(sandbox, folder), { recursive: true });
    for (const target of targets) {
      writeFileSync(
        join(sandbox, probeOf(folder, target)),
        `import { x } from '${target}';\n\nexport const y = x;\n`,
      );
    }
  }
  // With a limit on diagnostics, refusals beyond it would be missing from the report and look like
  // permitted imports.
  const args = ['lint', '--reporter=json', '--max-diagnostics=none'];
  // Refusals are expected here, so the exit status is ignored and only the report is read.
  const { diagnostics }: Report = JSON.parse(runTool('biome', args, { cwd: sandbox, capture: true }).stdout);
  return diagnostics
    .filter(({ category }) => category === 'lint/style/noRestrictedImports')
    .map(({ location }) => location.path.replaceAll('\\', '/'));
}
const refused = lintProbes();

test.each(RULES)('%s may not import %s, but %s', (folder, forbidden, allowed) => {
  expect(refused).toContain(probeOf(folder, forbidden));
  // This half catches a rule that refuses too much, which the first check alone would let pass.
  expect(refused).not.toContain(probeOf(folder, allowed));
});

/**
 * Git also lists files deleted but not yet staged, and reading those would throw.
 */
const sources = execFileSync('git', ['ls-files', '*.ts', '*.tsx'], { encoding: 'utf8' })
  .trim()
  .split('\n')
  .filter(existsSync);

/** A top folder, a layer of the window, or one page. */
const roomOf = (file: string) => /^(?:launcher\/(?:pages\/)?)?[^/]+/.exec(file)?.[0];

test('relative imports stay in their top folder, layer and page, where the linter can follow them', () => {
  // From launcher/pages/home/a.ts, "../game/b.ts" resolves to launcher/pages/game/b.ts; the rooms
  // launcher/pages/home and launcher/pages/game differ, so it is reported.
  const leaving = sources
    .filter((file) => file !== 'launcher/main.ts' && file !== 'start/imports.test.ts')
    .flatMap((file) =>
      [...readFileSync(file, 'utf8').matchAll(/(?:from|import\(?) ?'(\.\.?\/[^']+)'/g)]
        .map(([, target = '']) => posix.join(posix.dirname(file), target))
        .filter((target) => roomOf(target) !== roomOf(file) && target !== 'package.json')
        .map((target) => `${file} → ${target}`),
    );
  expect(leaving).toEqual([]);
});

test('only data/ and system/ take the bridge from the window', () => {
  // This is a text search: a mention in a comment counts too, while a bare "api" goes unnoticed.
  const takers = sources
    .filter((file) => /^(scenes|launcher\/(pages|features|kit))\//.test(file))
    .filter((file) => /\b(window|globalThis)\.api\b/.test(readFileSync(file, 'utf8')));
  expect(takers).toEqual([]);
});
