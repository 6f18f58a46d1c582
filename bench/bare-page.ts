import { join } from 'node:path';
import { build } from 'vite';

/** A script of this folder and its style sheet, as one page. */
export async function barePage(script: string): Promise<string> {
  const built = await build({
    configFile: false,
    logLevel: 'warn',
    // The test runner's own value would select React's development build.
    define: { 'process.env.NODE_ENV': '"production"' },
    oxc: { jsx: { development: false } },
    build: {
      write: false,
      target: 'chrome120',
      rolldownOptions: { input: join(import.meta.dirname, script) },
    },
  });
  const files = [built].flat().flatMap((bundle) => ('output' in bundle ? bundle.output : []));
  const tags = files.map((file) =>
    file.type === 'chunk' ? `<script type="module">${file.code}</script>` : `<style>${file.source}</style>`,
  );
  return `<!doctype html><meta charset="utf-8">${tags.join('')}`;
}
