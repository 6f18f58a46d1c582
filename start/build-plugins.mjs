import { relative } from 'node:path';
import { root } from './prepare.mjs';

const ZOD = /[\\/]node_modules[\\/]zod[\\/]/;

/**
 * The shortest chain of imports from an entry to a module that matches, or null.
 * @param {import('vite').Rolldown.PluginContext} context
 * @param {RegExp} target
 */
function findImportChain(context, target) {
  const entries = [...context.getModuleIds()].filter((id) => context.getModuleInfo(id)?.isEntry);
  const chains = new Map(entries.map((id) => [id, [id]]));
  for (const [id, chain] of chains) {
    if (target.test(id)) return chain;
    const { importedIds = [], dynamicallyImportedIds = [] } = context.getModuleInfo(id) ?? {};
    for (const next of [...importedIds, ...dynamicallyImportedIds]) {
      if (!chains.has(next)) chains.set(next, [...chain, next]);
    }
  }
  return null;
}

/**
 * Fails the build of a page or a bridge that imports zod, which weighs as much as a whole page.
 * @type {import('vite').Plugin}
 */
export const refuseZod = {
  name: 'refuse-zod',
  buildEnd(failure) {
    if (failure || ![...this.getModuleIds()].some((id) => ZOD.test(id))) return;
    const chain = (findImportChain(this, ZOD) ?? []).slice(0, -1).map((id) => relative(root, id));
    this.error(
      [
        'Pages and bridges must not load zod, but:',
        `  ${[...chain, 'zod'].join('\n  imports ')}`,
        'Use "import type", or move what the page needs to a file without zod, beside its …-schema.ts.',
      ].join('\n'),
    );
  },
};

/**
 * Runs a module while building and bundles only its default export, as JSON.
 * @param {string} file
 * @returns {import('vite').Plugin}
 */
export const inlineValueOf = (file) => ({
  name: 'inline-value',
  load: {
    filter: { id: `**/${file}` },
    async handler(id) {
      const { runnerImport } = await import('vite');
      const { module } = await runnerImport(id, { root, logLevel: 'warn' });
      return `export default ${JSON.stringify(module.default)};`;
    },
  },
});
