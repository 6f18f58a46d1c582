/*
 * Starts a local service in a temporary folder for a single vitest test and returns it with a
 * helper that calls its API over HTTP as the signed-in user.
 */
import { onTestFinished } from 'vitest';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import type { LocalServiceOptions } from '../index.ts';
import { SEEDED_LOGIN, startLocalService } from '../index.ts';

/** A service of its own for one test, with a signed-in caller. */
export async function startForTest(options: Partial<LocalServiceOptions> = {}, { email } = SEEDED_LOGIN) {
  const folder = await temporaryFolder();
  const service = await startLocalService({ folder, ports: 'free', practice: false, ...options });
  onTestFinished(() => service.stop());
  const cookie = `dn_session=${service.control.token(email)}`;

  async function call(route: string, body?: unknown, headers: Record<string, string> = { cookie }) {
    // The route is a method and a path with one space between them: "POST /items" becomes a POST
    // to /api/items.
    const [method = 'GET', path = ''] = route.split(' ');
    // A form goes to fetch as it is, because fetch must write the multipart boundary into the
    // content type itself.
    const sent = body === undefined || body instanceof FormData ? body : JSON.stringify(body);
    const init = { method, headers, body: sent };
    const response = await fetch(`${service.origin}/api${path}`, init);
    return { status: response.status, headers: response.headers, ...(await response.json()) };
  }
  return { service, folder, call };
}
