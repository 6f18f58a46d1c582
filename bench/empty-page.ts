import { build } from 'vite';

const ENTRY = 'virtual:empty-page';
const SOURCE = `
  import { createElement } from 'react';
  import { createRoot } from 'react-dom/client';
  createRoot(document.getElementById('root')).render(createElement('nav'));
`;

/** The script of a page that renders one empty `nav`, with the same library as the window. */
export async function emptyPageScript(): Promise<string> {
  const built = await build({
    configFile: false,
    logLevel: 'warn',
    // The test runner's own value would select React's development build, which is twice as large.
    define: { 'process.env.NODE_ENV': '"production"' },
    build: { write: false, target: 'chrome120', rolldownOptions: { input: ENTRY } },
    plugins: [
      {
        name: 'empty-page',
        resolveId: (id) => (id === ENTRY ? id : null),
        load: (id) => (id === ENTRY ? SOURCE : null),
      },
    ],
  });
  const [bundle] = [built].flat();
  if (!bundle || !('output' in bundle)) throw new Error('The empty page was not built');
  return bundle.output[0].code;
}
