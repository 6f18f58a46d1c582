/*
 * Fetches the app's version for views and names the system and processor found in a user agent.
 * Until an answer arrives a view gets nulls and `dev: false`; a view that mounts later starts from
 * the module's cache and sends no request.
 */
import { useEffect, useState } from 'react';
import { api } from '../data/api.ts';
import { t } from '../kit/text.ts';

interface VersionInfo {
  version: string | null;
  dev: boolean;
  label: string | null;
}

const NO_VERSION: VersionInfo = { version: null, dev: false, label: null };
let versionCache: VersionInfo | null = null;

/** Asked for once; a failure is forgotten, and the next view asks again. */
export function useAppVersionInfo(): VersionInfo {
  const [info, setInfo] = useState(versionCache ?? NO_VERSION);
  useEffect(() => {
    if (versionCache) return;
    let isShown = true;
    api.getAppVersion().then(
      ({ version, dev }) => {
        versionCache = { version, dev, label: dev ? t('DEV MODE') : `v${version}` };
        // The cache is filled even if the view has gone; only its state is left alone.
        if (isShown) setInfo(versionCache);
      },
      () => {},
    );
    return () => {
      isShown = false;
    };
  }, []);
  return info;
}

const SYSTEMS: [RegExp, string][] = [
  [/Windows/i, 'Windows'],
  [/Mac OS X|Macintosh/i, 'macOS'],
  [/Linux/i, 'Linux'],
];
/**
 * The first matching pattern wins. A user agent with "Macintosh" and no processor listed here
 * yields "macOS" alone.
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
