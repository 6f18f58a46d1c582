/*
 * Tells the interface which version of the application runs, and on what system. The version is
 * asked for over the bridge and kept in a module variable that all users of the hook share, while
 * the platform is read from the user agent alone.
 */
import { useEffect, useState } from 'react';
import { useT } from '#launcher/kit/text.ts';
import { api } from './api.ts';

interface VersionInfo {
  version: string | null;
  dev: boolean;
  /** "v1.2.3", or "DEV MODE" in a development build. */
  label: string | null;
}

const NO_VERSION = { version: null, dev: false };
let versionCache: { version: string; dev: boolean } | null = null;

/** Cached after the first success; after a failure the next mount retries. */
export function useAppVersionInfo(): VersionInfo {
  const t = useT();
  const [{ version, dev }, setInfo] = useState<Omit<VersionInfo, 'label'>>(versionCache ?? NO_VERSION);
  useEffect(() => {
    if (versionCache) return;
    // An answer that comes after unmounting still fills the cache, but sets no state.
    let isShown = true;
    api.getAppVersion().then(
      (answer) => {
        versionCache = answer;
        if (isShown) setInfo(answer);
      },
      () => {},
    );
    return () => {
      isShown = false;
    };
  }, []);
  // Without a version the label is null too, as `&&` passes the null on.
  return { version, dev, label: dev ? t('DEV MODE') : version && `v${version}` };
}

const SYSTEMS: [RegExp, string][] = [
  [/Windows/i, 'Windows'],
  [/Mac OS X|Macintosh/i, 'macOS'],
  [/Linux/i, 'Linux'],
];
/**
 * A user agent with "Win64; x64" gives "x64"; one that matches no pattern here leaves just the
 * system's name.
 */
const PROCESSORS: [RegExp, string][] = [
  [/\b(x64|Win64|x86_64|amd64)\b/i, 'x64'],
  [/arm64|aarch64/i, 'arm64'],
];

/** "Windows x64" */
export const platformLabel = (userAgent = navigator.userAgent): string =>
  [SYSTEMS, PROCESSORS]
    .map((names) => names.find(([pattern]) => pattern.test(userAgent))?.[1])
    .filter(Boolean)
    .join(' ');
