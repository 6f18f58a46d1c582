/*
 * Names the exact Paper jar and Liberica installer of the older setup, and downloads such a file
 * in one try. A pinned function gives the name, digest and address, and its result goes to the
 * download, which holds the bytes against that digest. The digest comes from the table in the code
 * unless areStandIns is set and the source lists one for the same name.
 */
import { z } from 'zod';
import { DownloadError, download } from '#node/download.ts';
import { CodedError } from '#shared/result.ts';
import { outsideSources } from '../../engines/loader/outside-sources.ts';
import type { McMachine } from '../machine.ts';
import { listStableBuilds } from './paper.ts';
import { PINNED_DIGESTS } from './pinned-digests.ts';
import type { ReleaseFile } from './release-data.ts';
import { fetchJson } from './release-data.ts';
import { failedDownload } from './verified-download.ts';

export const PAPER_JAR_NAME = 'paper-1.21-130.jar';
const PAPER_JAR_VERSION = '1.21';
const LIBERICA_REPO = 'bell-sw/Liberica';
const LIBERICA_TAG = '21.0.10+10';

const releaseRecord = z.object({ assets: z.array(z.object({ name: z.string(), digest: z.string() })) });

/** The stand-in sources of development serve other files than the makers, and list their digests. */
export async function pinnedPaperJar(machine: McMachine): Promise<ReleaseFile> {
  const { areStandIns, paperFiles } = outsideSources();
  const listed = areStandIns ? await listStableBuilds(machine, PAPER_JAR_VERSION) : [];
  const sha256 = listed.find(({ name }) => name === PAPER_JAR_NAME)?.sha256 ?? PINNED_DIGESTS.paperJar;
  // The digest is part of the address, so another digest also means another address.
  return { name: PAPER_JAR_NAME, sha256, url: `${paperFiles}/v1/objects/${sha256}/${PAPER_JAR_NAME}` };
}

/**
 * The result is also a key of the digest table, so a new ending needs an entry there. An
 * architecture other than arm64 counts as amd64, and a platform other than Windows and macOS as
 * Linux: darwin with arm64 gives macos-aarch64.pkg.
 */
function libericaEnding({ platform, arch }: McMachine): keyof typeof PINNED_DIGESTS {
  const processor = arch === 'arm64' ? 'aarch64' : 'amd64';
  if (platform === 'win32') return `windows-${processor}.msi`;
  return platform === 'darwin' ? `macos-${processor}.pkg` : `linux-${processor}.tar.gz`;
}

export async function pinnedLiberica(machine: McMachine): Promise<ReleaseFile> {
  const { areStandIns, releases, releaseFiles } = outsideSources();
  const ending = libericaEnding(machine);
  const name = `bellsoft-jdk${LIBERICA_TAG}-${ending}`;
  const record = `${releases}/repos/${LIBERICA_REPO}/releases/tags/${LIBERICA_TAG}`;
  // A record of another shape throws here; a record that merely lacks the file falls back to the
  // table.
  const listed = areStandIns ? releaseRecord.parse(await fetchJson(machine, record)).assets : [];
  const sha256 =
    listed.find((asset) => asset.name === name)?.digest.replace('sha256:', '') ?? PINNED_DIGESTS[ending];
  return { name, sha256, url: `${releaseFiles}/${LIBERICA_REPO}/releases/download/${LIBERICA_TAG}/${name}` };
}

/** One try, against the pinned digest. */
export async function downloadPinned(
  { clock }: McMachine,
  file: ReleaseFile,
  destination: string,
  texts: { what: string; mismatch: string },
): Promise<void> {
  await download(file.url, destination, { sha256: file.sha256, clock }).catch((error) => {
    const isMismatch = error instanceof DownloadError && error.code === 'WRONG_DIGEST';
    // A mismatch gets the caller's own text. For other errors failedDownload returns the error to
    // throw, or throws by itself when the disk is full.
    throw isMismatch
      ? new CodedError('CHECKSUM_MISMATCH', texts.mismatch)
      : failedDownload(texts.what, error);
  });
}
