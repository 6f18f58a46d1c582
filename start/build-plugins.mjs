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

/** An outline is centred on the letters' edge: half of its width shows. */
const AROUND = [0, 45, 90, 135, 180, 225, 270, 315].map((degrees) => {
  const angle = (degrees * Math.PI) / 180;
  const [x, y] = [Math.cos(angle), Math.sin(angle)].map(
    (part) => `calc(${(part / 2).toFixed(3)} * var(--text-outline-width, 0px))`,
  );
  return `${x} ${y} 0 var(--text-outline-color, transparent)`;
});

/** Made of variables, because a text's outline and its own shadow often stand in different rules. */
const OUTLINE_AND_SHADOW = [...AROUND, 'var(--text-shadow, 0 0 transparent)'].join(', ');

/**
 * Before version 123, Chromium draws the outline of HTML text over its letters, whatever `paint-order` says, and a thick one
 * covers the word. Shadows take its place there.
 * @type {Exclude<import('vite').CSSOptions['postcss'], string | undefined>}
 */
export const outlinesAsShadows = {
  plugins: [
    {
      postcssPlugin: 'outlines-as-shadows',
      OnceExit(sheet, { AtRule, list }) {
        /** @type {(() => void)[]} */
        const additions = [];
        sheet.walkRules((rule) => {
          const instead = rule.clone({ nodes: [] });
          /** @type {(prop: string, value: string) => void} */
          const declare = (prop, value) => instead.append({ prop, value, source: rule.source });
          rule.each((node) => {
            if (node.type !== 'decl') return;
            if (node.prop === 'text-shadow') declare('--text-shadow', node.value);
            if (!/^-webkit-text-stroke(-width)?$/.test(node.prop)) return;
            const [width = '', ...color] = list.space(node.value);
            declare('-webkit-text-stroke-width', '0');
            declare('--text-outline-width', width);
            if (color.length) declare('--text-outline-color', color.join(' '));
          });
          if (!instead.nodes.length) return;
          declare('text-shadow', OUTLINE_AND_SHADOW);
          const condition = { name: 'supports', params: 'not (field-sizing: content)', source: rule.source };
          additions.push(() => rule.after(new AtRule({ ...condition, nodes: [instead] })));
        });
        for (const add of additions) add();
      },
    },
  ],
};
