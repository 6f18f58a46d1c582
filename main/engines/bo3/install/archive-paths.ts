const RESERVED = /^(con|prn|aux|nul|com[1-9]|lpt[1-9])(\..*)?$/i;

/** The parts of an archive's path; throws for everything that Windows could read as another path. */
export function portablePathParts(raw: string, isFolder: boolean): string[] {
  const shown = JSON.stringify(raw);
  const refuse = (what: string): never => {
    throw new Error(`BO3 mod archive ${what}${raw ? `: ${shown}` : '.'}`);
  };
  if (!raw) refuse('contains an empty path');
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is looked for.
  if (/[\0-\x1f\x7f]/.test(raw)) refuse('contains a control character in a path');
  if (/^[\\/]|^[A-Za-z]:/.test(raw)) refuse('contains an absolute, drive, or UNC path');
  const name = raw.replaceAll('\\', '/');
  if (name.length > 260) refuse('path is too long for a portable Windows install');
  if (name.endsWith('/') !== isFolder) refuse('path type does not match its name');
  const parts = (isFolder ? name.slice(0, -1) : name).split('/');
  if (parts.includes('')) refuse('contains an empty path component');
  for (const part of parts) {
    if (part.length > 255) refuse('contains an overlong path component');
    if (part === '.' || part === '..') refuse('contains a dot or traversal component');
    if (/[:<>"|?*]/.test(part)) refuse('contains a Windows-unsafe path component');
    if (/[. ]$/.test(part) || RESERVED.test(part)) refuse('contains a reserved Windows path component');
  }
  return parts;
}

export interface OwnedPath {
  /** With "/" between its parts, in the letters of the archive. */
  path: string;
  parts: readonly string[];
  /** The parts below the mod's folder. */
  payload: readonly string[];
}

/** Fails for paths outside the mod's folder. */
export function validateOwnedArchivePath(raw: string, isFolder: boolean, modRoot: string): OwnedPath {
  const parts = portablePathParts(raw, isFolder);
  const root = portablePathParts(modRoot, false);
  const isBelowRoot = root.every((part, index) => part.toLowerCase() === parts[index]?.toLowerCase());
  if (!isBelowRoot || (!isFolder && parts.length === root.length)) {
    throw new Error(`BO3 mod archive contains an entry outside ${modRoot}: ${JSON.stringify(raw)}`);
  }
  return { path: parts.join('/'), parts, payload: parts.slice(root.length) };
}
