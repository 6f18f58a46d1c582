/*
 * Lets the user pick files or folders in a window that lists one folder at a time. `chooseFiles`
 * reads a folder in Node, has `show` draw it inside the page, and acts on the step that comes
 * back: either it lists another folder and goes round again, or it returns the chosen paths.
 * Cancelling, pressing Escape and closing the window all give an empty list.
 */
import { readdir, stat } from 'node:fs/promises';
import { homedir } from 'node:os';
import { dirname, extname, resolve } from 'node:path';
import type { FileChoice } from '../runtime.ts';
import type { Browser } from './browser.ts';
import { inDialog } from './dialogs.ts';

type Entry = { name: string; isFolder: boolean };
type Listing = { folder: string; entries: Entry[] };
/** What the window's user did last: went somewhere, or chose. */
type Step = { go: string } | { choose: string[] };

const BODY = `<input aria-label="Path" spellcheck="false"><ul role="listbox"></ul>
  <footer><button id="cancel">Cancel</button><button id="choose" class="main">Choose</button></footer>`;

async function list(folder: string, { folders, filters = [] }: FileChoice): Promise<Listing> {
  // Filters name extensions without the dot: `Mod.ZIP` is compared as `zip`. No filters, or a `*`
  // among them, let each file through.
  const extensions = filters.flatMap((filter) => filter.extensions).map((entry) => entry.toLowerCase());
  const fits = (name: string) =>
    !extensions.length ||
    extensions.includes('*') ||
    extensions.includes(extname(name).slice(1).toLowerCase());
  const found = await readdir(folder, { withFileTypes: true });
  // Dot files are left out, folders come first, and files are dropped altogether when a folder is
  // wanted. The `..` row is added after the sorting so that it stays on top.
  const entries = found
    .filter(({ name }) => !name.startsWith('.'))
    .map((entry) => ({ name: entry.name, isFolder: entry.isDirectory() }))
    .filter(({ name, isFolder }) => isFolder || (!folders && fits(name)))
    .sort((a, b) => Number(b.isFolder) - Number(a.isFolder) || a.name.localeCompare(b.name));
  return { folder, entries: [{ name: '..', isFolder: true }, ...entries] };
}

/**
 * True for a folder, false for something else that exists, null when it can't be looked up.
 * `chooseFiles` needs the difference: false may be a chosen file, null is not.
 */
const isFolder = (path: string) =>
  stat(path).then(
    (found) => found.isDirectory(),
    () => null,
  );

/** Shows one folder, and completes with what its user does there. */
function show({ folder, entries }: Listing, several: boolean, folders: boolean): Promise<Step> {
  // This function is sent to the page as source text, so it may use only its arguments and what a
  // browser offers, nothing from this module.
  const byId = <T extends HTMLElement>(selector: string) => document.querySelector<T>(selector) as T;
  const [input, rows] = [byId<HTMLInputElement>('input'), byId('ul')];
  input.value = folder;
  const path = (name: string) => `${folder}/${name}`;
  return new Promise((resolve) => {
    const chosen = () =>
      [...rows.querySelectorAll('[aria-selected=true]')].map((row) => path(row.textContent ?? ''));
    const choose = () => {
      // When a folder is wanted and no row is marked, the path in the input is the choice.
      const names = chosen();
      resolve({ choose: names.length || !folders ? names : [input.value] });
    };
    rows.replaceChildren(
      ...entries.map(({ name, isFolder }) => {
        const row = document.createElement('li');
        row.setAttribute('role', 'option');
        row.textContent = name;
        row.onclick = () => {
          // Read before the other rows are cleared, since that loop clears this row too; otherwise
          // a second click could not unmark it.
          const was = row.ariaSelected === 'true';
          if (!several) for (const other of rows.children) other.ariaSelected = 'false';
          // Only rows of the wanted kind can be marked. A click on a folder while files are wanted
          // marks nothing.
          if (isFolder === folders) row.ariaSelected = String(!was);
          input.value = chosen()[0] ?? folder;
        };
        row.ondblclick = () => resolve(isFolder ? { go: path(name) } : { choose: [path(name)] });
        return row;
      }),
    );
    input.onkeydown = ({ key }) => {
      if (key === 'Enter') resolve({ go: input.value });
    };
    byId('#choose').onclick = choose;
    byId('#cancel').onclick = () => resolve({ choose: [] });
    // The same document serves each round. Assigning the handler replaces the one of the round
    // before, where `addEventListener` would pile them up.
    document.onkeydown = ({ key }) => {
      if (key === 'Escape') resolve({ choose: [] });
    };
  });
}

/** A browser tells nobody where a picked file lies, so the adapter shows the folders itself. */
export async function chooseFiles(browser: Browser, options: FileChoice): Promise<string[]> {
  const { title, defaultPath = homedir(), folders = false, several = false } = options;
  const start = resolve(defaultPath);
  // A default of `/home/a/save.zip` starts in `/home/a`, whether or not the file exists. If that
  // folder can't be read, the home folder is shown.
  let listing = await list((await isFolder(start)) ? start : dirname(start), options).catch(() =>
    list(homedir(), options),
  );
  const size = { width: 640, height: 520 };
  const paths = await inDialog(browser, { title, size, body: BODY }, async (page) => {
    for (;;) {
      const step = await page.evaluate(show, listing, several, folders);
      // Paths arrive as joined text; `resolve` turns `/home/a/..` into `/home`.
      if ('choose' in step) return step.choose.map((path) => resolve(path));
      const target = resolve(step.go);
      const kind = await isFolder(target);
      // A whole path that was typed is a choice as well.
      if (kind === false && !folders) return [target];
      // A path that doesn't exist or can't be read leaves the listing as it was, and the next
      // round shows it again.
      if (kind) listing = await list(target, options).catch(() => listing);
    }
  });
  return paths ?? [];
}
