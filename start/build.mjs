import { join } from 'node:path';
import { CONTENT_POLICY } from '../launcher/kit/product-links.mjs';
import { findOrMakeBuild } from './build-folder.mjs';
import { inlineValueOf, outlinesAsShadows, refuseZod } from './build-plugins.mjs';
import { root } from './prepare.mjs';

/** @type {import('vite').InlineConfig} */
const common = {
  root,
  configFile: false,
  logLevel: 'warn',
  publicDir: false,
  // On a busy machine they would be taken for a warning.
  build: { rolldownOptions: { checks: { bundlerTimings: false } } },
};

/** @param {import('vite').InlineConfig} config */
async function bundle(config) {
  const { build, mergeConfig } = await import('vite');
  await build(mergeConfig(common, config));
}

/**
 * The main process with all of its packages: one file is read much faster than their hundreds.
 * @param {string} folder
 * @param {import('vite').Plugin[]} [plugins]
 */
export async function buildMain(folder, plugins) {
  await bundle({
    plugins,
    // These bring programs of their own.
    ssr: { noExternal: true, external: ['electron', 'koffi'] },
    build: {
      ssr: true,
      target: 'node20',
      outDir: join(folder, 'main'),
      emptyOutDir: false,
      chunkSizeWarningLimit: Number.POSITIVE_INFINITY,
      rolldownOptions: { input: join(root, 'start/main.ts') },
    },
  });
}

/** @type {import('vite').Plugin} */
const contentPolicy = {
  name: 'content-policy',
  transformIndexHtml(_, { path }) {
    // Other pages need less, and bring their own.
    if (path !== '/index.html') return;
    const attrs = { 'http-equiv': 'Content-Security-Policy', content: CONTENT_POLICY };
    return [{ tag: 'meta', attrs, injectTo: 'head-prepend' }];
  },
};

const FIRST_FONTS = /\/(inter|manrope)-latin-wght-normal-[\w-]+\.woff2$/;

/**
 * The first screen waits for two fonts, which the browser would only find once it has the code and its style sheet.
 * @type {import('vite').Plugin}
 */
const preloadFonts = {
  name: 'preload-fonts',
  transformIndexHtml(_, { path, bundle = {} }) {
    if (path !== '/index.html') return;
    return Object.keys(bundle)
      .filter((file) => FIRST_FONTS.test(file))
      .map((file) => ({
        tag: 'link',
        attrs: { rel: 'preload', as: 'font', type: 'font/woff2', crossorigin: true, href: `./${file}` },
        injectTo: 'head',
      }));
  },
};

/** @param {string} folder */
async function buildPages(folder) {
  const { default: react } = await import('@vitejs/plugin-react');
  await bundle({
    root: join(root, 'launcher'),
    base: './',
    plugins: [react(), contentPolicy, preloadFonts, refuseZod],
    build: {
      target: 'chrome120',
      modulePreload: {
        polyfill: false,
        // Only the start is in a hurry. The lists for the pages, which idle moments load, would weigh on it.
        resolveDependencies: (file, needed, { hostId }) =>
          [file, hostId].some((name) => /(^|\/)(index\.html|boot-)/.test(name)) ? needed : [],
      },
      outDir: join(folder, 'launcher'),
      emptyOutDir: false,
      rolldownOptions: {
        input: ['index.html', 'jumpscare/jumpscare-overlay.html'].map((page) => join(root, 'launcher', page)),
      },
    },
  });
}

/**
 * What the local service shows to the broadcasting program.
 * @param {string} folder
 * @param {import('vite').Plugin[]} [plugins]
 */
export async function buildStreamPage(folder, plugins = []) {
  const { default: react } = await import('@vitejs/plugin-react');
  await bundle({
    root: join(root, 'local-service', 'stream-page'),
    base: '/stream-page/',
    plugins: [...plugins, react(), refuseZod],
    css: { postcss: outlinesAsShadows },
    build: {
      // The browser of OBS Studio 28 to 30.
      target: 'chrome103',
      outDir: join(folder, 'stream-page'),
      emptyOutDir: false,
      // Every browser that can show these pages preloads modules by itself.
      modulePreload: { polyfill: false },
    },
  });
}

/**
 * The script that gives a kind of page its way to the main process.
 * @param {string} folder
 * @param {string} name
 */
async function buildBridge(folder, name) {
  await bundle({
    plugins: [inlineValueOf('bridge/channel-list.ts'), refuseZod],
    build: {
      target: 'chrome120',
      outDir: join(folder, 'bridge'),
      emptyOutDir: false,
      lib: {
        entry: join(root, 'runtime', 'page', `${name}.ts`),
        formats: ['iife'],
        name: 'kelvoriBridge',
        fileName: () => `${name}.js`,
      },
    },
  });
}

/** Builds the main process, the pages and their bridges; resolves to the folder. */
export const build = () =>
  findOrMakeBuild(async (folder) => {
    const bridges = ['launcher', 'scare-window', 'hosted-game'];
    await Promise.all([
      buildMain(folder),
      buildPages(folder),
      buildStreamPage(folder),
      ...bridges.map((name) => buildBridge(folder, name)),
    ]);
  });
