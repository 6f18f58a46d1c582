import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import puppeteer from 'puppeteer-core';

/**
 * Ends the browser that a killed application has left behind with this profile; false when there is none. The address
 * in the profile names that one browser: another one that has got its port meanwhile refuses the connection.
 */
export async function closeLeftover(profile: string): Promise<boolean> {
  try {
    const file = await readFile(join(profile, 'DevToolsActivePort'), 'utf8');
    const [port, path] = file.split('\n');
    const left = await puppeteer.connect({ browserWSEndpoint: `ws://127.0.0.1:${port}${path}` });
    await left.close();
    return true;
  } catch {
    return false;
  }
}
