/**
 * SHA-256 of the files that the older setup downloads, as their makers publish them: Paper 1.21 build 130, and
 * Liberica JDK 21.0.10+10 for each system. While one is empty, its download is refused. Never take one from the
 * download itself.
 */
export const PINNED_DIGESTS = {
  paperJar: '',
  'windows-amd64.msi': '',
  'windows-aarch64.msi': '',
  'macos-amd64.pkg': '',
  'macos-aarch64.pkg': '',
  'linux-amd64.tar.gz': '',
  'linux-aarch64.tar.gz': '',
};
