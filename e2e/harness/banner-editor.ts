/*
 * Drives a game's banner editor from a test. The editor is reached through the gift events page,
 * and the returned helpers act on the page as it stands, so the editor has to be open for them;
 * what was saved is read from the service and not from the page.
 */
import type { StoredAccount } from '#local-service/accounts.ts';
import type { LocalService } from '#local-service/index.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { bannerStyleV2Of } from '#shared/banner/banner-style.ts';
import type { Screen } from './app.ts';
import { giftEvents } from './gift-events-page.ts';

export const ISLES = 'game-skyward-isles';
export const STAGE = '[aria-label="Banner preview: what viewers see"]';

/** The card of the seeded game's nth gift event. */
export const card = (n: number) => `rule-skyward-isles-${n}`;

/** Leaves the seeded game this many cards: its own, over and over. */
export function setCardCount(account: StoredAccount, count: number): void {
  const gifts = account.mappings.filter(({ gameId }) => gameId === ISLES).slice(0, 12);
  // With 12 gifts and a count of 30, three rounds make 36 entries, cut to 30, and fresh ids from 1
  // to 30 keep the copies apart. Mappings of other games are dropped, and the game needs at least
  // one mapping to repeat.
  const repeated = Array.from({ length: Math.ceil(count / gifts.length) }, () => gifts).flat();
  account.mappings = repeated.slice(0, count).map((rule, n) => ({ ...rule, id: card(n + 1) }));
}

/** Opens a game's banner editor from the home page. */
export async function bannerEditor(
  { screen, control }: { screen: Screen; control: LocalService['control'] },
  game = 'Skyward Isles',
) {
  const { page } = screen;
  const events = await giftEvents({ screen, control }, game);
  async function open(): Promise<void> {
    await screen.press('Edit Banner Overlay');
    await page.waitForSelector(STAGE);
  }
  await open();
  const byRole = (role: string, name: string) => page.locator(`::-p-aria([name="${name}"][role="${role}"])`);

  return {
    events,
    open,
    back: () => page.click('button[title^="Back to"]'),
    choose: (name: string) => byRole('radio', name).click(),
    toggle: (name: string) => byRole('switch', name).click(),
    pick: (id: string) => page.locator(`[data-pick="${id}"]`).click(),
    async rename(text: string): Promise<void> {
      // The triple click selects the old name, so the text sent next replaces it.
      await byRole('textbox', 'Name on banner').click({ count: 3 });
      await page.keyboard.sendCharacter(text);
    },
    order: () => page.$$eval('[data-pick]', (rows) => rows.map((row) => row.getAttribute('data-pick'))),
    /** What the service holds. */
    stored() {
      let banner: StoredAccount['banner'] | undefined;
      // Used only to read: the callback must have run by the time edit returns, and the clone is
      // unaffected by later changes to the account.
      control.edit(SEEDED_LOGIN.email, (account) => {
        banner = structuredClone(account.banner);
      });
      return {
        activeGameId: banner?.activeGameId,
        style: banner?.styleConfig && bannerStyleV2Of(banner.styleConfig),
        settings: banner?.games.find(({ gameId }) => gameId === ISLES),
      };
    },
  };
}
