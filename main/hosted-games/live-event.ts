import type { GameCommand } from '#shared/games/catalogue.ts';
import type { WebhookLiveEvent } from '#shared/games/hosted-games.ts';

const MAX_NAME = 40;
const MAX_PICTURE = 2048;
const MAX_COUNT = 1000;
const MAX_AMOUNT = 10_000;
const MAX_SECONDS = 600;
const MAX_PLACES = 3;
const NAMELESS = 'viewer';

/** The event that one webhook address of a hosted game stands for. */
export type WebhookRoute = {
  /** Null: a new follower. */
  giftName: string | null;
  /** Decimal places that an amount may have. */
  places: number;
};

function parseFields(fields: string | undefined): unknown[] {
  try {
    const parsed: unknown = JSON.parse(fields ?? '[]');
    return Array.isArray(parsed) ? parsed : [];
  } catch {
    return [];
  }
}

/** As many as the step of the command's "amount" field has. */
export function amountPlaces(fields: string | undefined): number {
  const amount = (parseFields(fields) as ({ name?: unknown; type?: unknown; step?: unknown } | null)[]).find(
    (field) => field?.name === 'amount' && field.type === 'number',
  );
  const step = Number(amount?.step);
  if (!Number.isFinite(step) || step <= 0) return 0;
  let places = 0;
  while (places < MAX_PLACES && Number(step.toFixed(places)) !== step) places += 1;
  return places;
}

/** Keyed by path. Of two commands with the same path, the later wins. */
export function buildRoutes(commands: readonly GameCommand[]): Map<string, WebhookRoute> {
  const routes = new Map<string, WebhookRoute>();
  for (const { webhookUrl, webhookGiftName = null, fields } of commands) {
    if (!webhookUrl || !URL.canParse(webhookUrl)) continue;
    routes.set(new URL(webhookUrl).pathname, { giftName: webhookGiftName, places: amountPlaces(fields) });
  }
  return routes;
}

const firstOf = (query: URLSearchParams, names: readonly string[]): string =>
  names.map((name) => query.get(name)).find(Boolean) ?? '';

function countOf(query: URLSearchParams): number {
  const count = Number(query.get('count')) || 1;
  return Math.min(MAX_COUNT, Math.max(1, Math.trunc(count)));
}

function amountOf(query: URLSearchParams, places: number): number | undefined {
  const own = query.get('amount');
  const raw = own ?? query.get('blocks') ?? query.get('seconds');
  if (raw === null) return undefined;
  const scale = own === null ? 1 : 10 ** places;
  // 1.15 × 100 is a little less than 115.
  const amount = Math.floor(Number(raw) * scale + 1e-9) / scale;
  return Number.isFinite(amount) && amount > 0 ? Math.min(MAX_AMOUNT, amount) : undefined;
}

function timeOf(query: URLSearchParams): number | undefined {
  const time = Math.floor(Number(query.get('time')));
  return Number.isFinite(time) && time > 0 ? Math.min(MAX_SECONDS, time) : undefined;
}

function clearWinsOf(query: URLSearchParams): boolean | undefined {
  const flag = query.get('clearWins')?.trim().toLowerCase() ?? '';
  if (['true', '1'].includes(flag)) return true;
  return ['false', '0'].includes(flag) ? false : undefined;
}

/** Converts a command's query into the event for the game's page. */
export function toLiveEvent({ giftName, places }: WebhookRoute, query: URLSearchParams): WebhookLiveEvent {
  const username = (firstOf(query, ['userName', 'nickname', 'name']) || NAMELESS).slice(0, MAX_NAME);
  const picture = firstOf(query, ['userPicture', 'avatar']).slice(0, MAX_PICTURE);
  const userPicture = picture ? { userPicture: picture } : {};
  if (giftName === null) return { type: 'follow', username, ...userPicture };
  const amount = amountOf(query, places);
  const time = timeOf(query);
  const clearWins = clearWinsOf(query);
  return {
    type: 'gift',
    username,
    giftName,
    count: countOf(query),
    ...(amount !== undefined && { amount }),
    ...(time !== undefined && { time }),
    ...(clearWins !== undefined && { clearWins }),
    ...userPicture,
  };
}

export const hasName = (query: URLSearchParams): boolean =>
  firstOf(query, ['userName', 'nickname', 'name']) !== '';
