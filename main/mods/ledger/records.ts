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
  /** It was there before the install: listed, but never verified and never deleted. */
  preexisted: boolean;
  mutablePolicy?: MutablePolicy;
  /** The backup of the streamer's own version of a pre-existing file, relative to the install folder. */
  backup?: string;
};

/** The files of one mod or one shared loader in a game's folder. */
export type Footprint = {
  /** "installing" is written before the first file is touched, with the files of the last complete install. */
  status: 'installing' | 'installed';
  files: FootprintFile[];
  /** The shared loader that this mod needs. */
  runtime?: string;
};

export type RuntimeOwner = {
  /** False: it was there before, and is only used. */
  managedByUs: boolean;
  /** Of its key files; empty when there is none. */
  fingerprint: string;
  releaseId?: string;
  sourceUrl?: string;
  installedAt?: string;
};

/** Windows ignores letter case in names. */
export const filesByName = (footprint: Pick<Footprint, 'files'> | null): ReadonlyMap<string, FootprintFile> =>
  new Map((footprint?.files ?? []).map((file) => [file.rel.toLowerCase(), file]));

/** The files that weren't there before, and may therefore be removed with the mod. */
export const ownedFiles = (footprint: Pick<Footprint, 'files'> | null | undefined): FootprintFile[] =>
  (footprint?.files ?? []).filter(({ preexisted }) => !preexisted);
