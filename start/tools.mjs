import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { root } from './prepare.mjs';

const SCRIPTS = {
  biome: '@biomejs/biome/bin/biome',
  tsc: 'typescript/bin/tsc',
  vitest: 'vitest/vitest.mjs',
};

/**
 * Runs a tool's script in this Node. Its launcher in `.bin` would need a shell on Windows, which splits paths at blanks.
 * @param {keyof typeof SCRIPTS} tool
 * @param {string[]} args
 * @param {{ cwd?: string, env?: Record<string, string>, capture?: boolean }} [options] With `capture` its output is
 *   returned, not shown.
 */
export const runTool = (tool, args, { cwd = root, env, capture = false } = {}) =>
  spawnSync(process.execPath, [join(root, 'node_modules', SCRIPTS[tool]), ...args], {
    cwd,
    stdio: capture ? 'pipe' : 'inherit',
    encoding: 'utf8',
    maxBuffer: Number.POSITIVE_INFINITY,
    env: { ...process.env, ...env },
  });
