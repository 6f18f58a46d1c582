import type { UnrealEngineConfig } from '#shared/engine-config/unreal.ts';
import type { UnrealCopy } from './config.ts';
import { modFolderIn } from './mod-files.ts';
import { binDir, ue4ssHomes } from './ue4ss-files.ts';

/** A bare name: signatures are looked for in one folder only. */
const STORE_SIGNATURE_NAME = /^[A-Za-z0-9_-]+\.lua$/;
const SIGNATURES = 'UE4SS_Signatures';

export const signatureFolder = (home: string): string => `${home}/${SIGNATURES}`;

/** Without the folder, whatever its letters' case; null for a path that isn't below it. */
const below = (folder: string, path: string): string | null =>
  path.toLowerCase().startsWith(`${folder.toLowerCase()}/`) ? path.slice(folder.length + 1) : null;

function storeSignatureName(path: string, store: string): string | null {
  const marker = `/store-overlays/${store}/${SIGNATURES.toLowerCase()}/`;
  const at = path.toLowerCase().indexOf(marker);
  return at < 0 ? null : path.slice(at + marker.length);
}

export function checkStoreSignatures(names: readonly string[], store: string): void {
  for (const name of names) {
    const signature = storeSignatureName(name, store);
    if (signature !== null && !STORE_SIGNATURE_NAME.test(signature)) {
      throw new Error(`Invalid store-specific UE4SS signature path: ${name}`);
    }
  }
}

/**
 * Mods are packed for the Steam build and for a UE4SS in its own folder. Maps each file's name to its path in this copy
 * of the game; signatures that only its store's build needs take effect.
 */
export function placesFor({ store, config }: UnrealCopy, base: UnrealEngineConfig, home: string) {
  const [packedHome] = ue4ssHomes(base);
  const packedMod = modFolderIn(packedHome, base);
  return (name: string): string => {
    const signature = store && storeSignatureName(name, store);
    if (signature) return `${signatureFolder(home)}/${signature}`;
    const inMod = below(packedMod, name);
    if (inMod !== null) return `${modFolderIn(home, config)}/${inMod}`;
    const inBinaries = below(binDir(base), name);
    return inBinaries === null ? name : `${binDir(config)}/${inBinaries}`;
  };
}
