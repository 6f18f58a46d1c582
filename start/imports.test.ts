import { execFileSync, spawnSync } from 'node:child_process';
import { cpSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join, normalize } from 'node:path';
import { afterAll, expect, test } from 'vitest';

const root = process.cwd();
const sandbox = mkdtempSync(join(tmpdir(), 'kelvori-lint-'));
cpSync(join(root, 'biome.json'), join(sandbox, 'biome.json'));
execFileSync('git', ['init', '-q', sandbox]);
afterAll(() => rmSync(sandbox, { recursive: true, force: true }));

/** The linter's verdict on one import in a file of this folder. */
function isRefused(folder: string, target: string): boolean {
  const file = join(sandbox, folder, 'probe.ts');
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, `import { x } from '${target}';\n\nexport const y = x;\n`);
  const biome = join(root, 'node_modules', '.bin', 'biome');
  const { stdout, stderr } = spawnSync(biome, ['lint', file], { cwd: sandbox, encoding: 'utf8' });
  rmSync(file);
  return (stdout + stderr).includes('noRestrictedImports');
}

test.each([
  ['shared', 'react', 'zod'],
  ['shared', 'node:fs', './result.ts'],
  ['scenes', '#shared/cx.ts', '#shared/result.ts'],
  ['bridge', '#main/app/push.ts', '#shared/result.ts'],
  ['launcher/desk', '#main/live/live.ts', '#scenes/wheel.ts'],
  ['node', '#main/live/live.ts', '#shared/result.ts'],
  ['runtime/chromium', '#main/live/live.ts', '#bridge/bridge.ts'],
  ['runtime/chromium', 'electron', 'puppeteer-core'],
  ['runtime/electron', '#main/live/live.ts', 'electron'],
  ['main/live', '#runtime/chromium/index.ts', '#runtime/runtime.ts'],
  ['main/live', '#local-service/index.ts', '#node/files.ts'],
  ['local-service', '#main/live/live.ts', '#scenes/wheel.ts'],
  ['local-service', '#runtime/chromium/index.ts', 'ws'],
])('%s may not import %s, but %s', (folder, forbidden, allowed) => {
  expect(isRefused(folder, forbidden)).toBe(true);
  expect(isRefused(folder, allowed)).toBe(false);
});

test('relative imports stay in their top folder, where the linter can follow them', () => {
  const files = execFileSync('git', ['ls-files', '*.ts', '*.tsx'], { encoding: 'utf8' }).trim().split('\n');
  const leaving = files.filter(existsSync).flatMap((file) =>
    [...readFileSync(file, 'utf8').matchAll(/(?:from|import\() ?'(\.\.?\/[^']+)'/g)]
      .map(([, target = '']) => normalize(join(dirname(file), target)))
      .filter((target) => target.split('/')[0] !== file.split('/')[0] && target !== 'package.json')
      .map((target) => `${file} → ${target}`),
  );
  expect(leaving).toEqual([]);
});
