/**
 * SHA-256 of the files that the older setup downloads, as their makers publish them: Paper 1.21 build 130, and
 * Liberica JDK 21.0.10+10 for each system. Never take one from the download itself.
 */
export const PINNED_DIGESTS = {
  paperJar: 'ab9bb1afc3cea6978a0c03ce8448aa654fe8a9c4dddf341e7cbda1b0edaa73f5',
  'windows-amd64.msi': '544193589fa8fcbd1e9490629d4f90facafc96e1f0cdf0332ef54e500e7a0de6',
  'windows-aarch64.msi': 'ca1ae67e5e2508a28d85ac278820abc65406b33d4310832e275b985da46f3ba5',
  'macos-amd64.pkg': '12884e54c6bdca56176b2eedd7df866ad9f54b44f9d355b53f20522d362095ee',
  'macos-aarch64.pkg': 'dfd04acbdc7781c163661582c19cb0aa7dadba9e7957451f5c316617ee6e9a6a',
  'linux-amd64.tar.gz': '54453b973ba3a3cb067e1d0e1c26ee4553cff83d19479f7214fced2d805b7c3d',
  'linux-aarch64.tar.gz': 'd6d78250c4a3959e56a6b04f935dfc5e8ac39be005fbe01327cc0394e46dc968',
};
