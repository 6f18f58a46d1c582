import { randomUUID } from 'node:crypto';
import type { UpdateCheckResult } from '#shared/app/auto-update.ts';
import type { IpcResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import { REQUEST_ID_HEADER } from '../../service/service-client.ts';

const USER_AGENT = 'kvr-desktop';

/** Major, minor and patch count; what follows them, and a "v" in front, doesn't make a version newer. */
export function isNewerVersion(latest: string, current: string): boolean {
  const partsOf = (version: string) => version.split('.').map((part) => Number.parseInt(part, 10) || 0);
  const [newer, older] = [partsOf(latest), partsOf(current)];
  for (let part = 0; part < 3; part++) {
    const difference = (newer[part] ?? 0) - (older[part] ?? 0);
    if (difference !== 0) return difference > 0;
  }
  return false;
}

interface Dependencies {
  fetch(url: string, init: RequestInit): Promise<Response>;
  apiBaseUrl: string;
  version: string;
}

/** Asks the service for its newest version, without the updater. Any failure counts as "no update". */
export function createUpdateCheck({ fetch, apiBaseUrl, version: currentVersion }: Dependencies) {
  const feed = `${apiBaseUrl.replace(/\/$/, '')}/api/updates`;

  async function readLatest(): Promise<string> {
    const headers = { 'User-Agent': USER_AGENT, [REQUEST_ID_HEADER]: randomUUID() };
    const response = await fetch(`${feed}/latest.yml`, { headers });
    // Also of a refusal: an answer that nobody reads keeps its memory.
    const file = await response.text();
    if (!response.ok) return currentVersion;
    return /^version:(.*)$/m.exec(file)?.[1]?.trim() ?? currentVersion;
  }

  return async (): Promise<IpcResult<UpdateCheckResult>> => {
    const latestVersion = await readLatest().catch(() => currentVersion);
    const updateAvailable = isNewerVersion(latestVersion, currentVersion);
    const downloadUrl = updateAvailable ? `${feed}/Kelvori-staging-${latestVersion}-setup.exe` : null;
    return ok({ updateAvailable, latestVersion, currentVersion, downloadUrl });
  };
}

export type UpdateCheck = ReturnType<typeof createUpdateCheck>;
