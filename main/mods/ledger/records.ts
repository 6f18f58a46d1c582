/** Where a game's mod was installed, and from which address. */
export type InstallRecord = {
  path: string;
  /** Of the mod's address in the catalogue; empty while only the folder was chosen. */
  sourceHash: string;
};

/** A file whose content changes in normal use, and by which rules. */
export type MutablePolicy = 'bo3-event-envelope-v2' | 'bo3-launch-settings-v1';

export type FootprintFile = {
  /** Relative to the install folder, with "/". */
  rel: string;
  sha256: string;
  /** It was there before us: known, but never verified and never deleted. */
  preexisted: boolean;
  mutablePolicy?: MutablePolicy;
  /** Where the streamer's own version of a pre-existing file lies, relative to the install folder. */
  backup?: string;
};

/** What the application claims of a game folder, for one mod or one shared loader. */
export type Footprint = {
  /** "installing" is written before the first file is touched, with the files of the last complete install. */
  status: 'installing' | 'installed';
  files: FootprintFile[];
  /** The shared loader that this mod needs. */
  runtime?: string;
};

export type RuntimeOwner = {
  /** False: it was there before us, and is only used. */
  managedByUs: boolean;
  /** Of its key files; empty when there is none. */
  fingerprint: string;
  releaseId?: string;
  sourceUrl?: string;
  installedAt?: string;
};

/** Windows takes names in other letters for the same. */
export const filesByName = (footprint: Pick<Footprint, 'files'> | null): ReadonlyMap<string, FootprintFile> =>
  new Map((footprint?.files ?? []).map((file) => [file.rel.toLowerCase(), file]));

/** What the streamer didn't have before, and what may therefore go with the mod. */
export const ownedFiles = (footprint: Pick<Footprint, 'files'> | null | undefined): FootprintFile[] =>
  (footprint?.files ?? []).filter(({ preexisted }) => !preexisted);
