import { existsSync, readFileSync } from 'node:fs';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { Locale } from '#shared/locales.ts';
import type { Params } from '#shared/text-key.ts';
import { fillParams } from '#shared/text-key.ts';
import type { AppOptions, Screen } from './app.ts';
import { until } from './app.ts';
import { liveDesk } from './signed-in-app.ts';

/** A text as a language has it. */
export function wordsIn(locale: Locale, kind: 'interface' | 'content' | 'gifts' = 'interface') {
  const file = `catalogs/${kind}/${locale}.json`;
  const catalog: Record<string, string> = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : {};
  return (key: string, params?: Params) => fillParams(catalog[key] ?? key, params);
}

/** Presses the first control within `scope` that has this text or name. */
export const pressIn = ({ page }: Screen, scope: string, name: string) =>
  until(`"${name}" in ${scope}`, () =>
    page.evaluate(
      (scope, name) => {
        const control = [...document.querySelectorAll<HTMLElement>(`${scope} button`)].find(
          ({ ariaLabel, innerText }) => ariaLabel === name || innerText.split('\n')[0]?.trim() === name,
        );
        control?.click();
        return Boolean(control);
      },
      scope,
      name,
    ),
  );

/** The seeded streamer in any language, and the way to each page from wherever they are. */
export async function everyPage(locale: Locale = 'en', options?: AppOptions) {
  const desk = await liveDesk({
    locale,
    prepare({ control }) {
      control.banner(null);
      control.edit(SEEDED_LOGIN.email, (account) => {
        account.giftNotices = [];
      });
    },
    ...options,
  });
  const { screen } = desk;
  const { page } = screen;
  const say = wordsIn(locale);

  /** Until another page has taken the place of this one and has nothing left to load. */
  async function follow(scope: string, name: string): Promise<void> {
    const before = await page.evaluateHandle(() => document.querySelector('main')?.lastElementChild);
    await pressIn(screen, scope, name);
    await page.waitForFunction(
      (old) =>
        !old?.isConnected &&
        document.querySelector('main h1') &&
        !document.querySelector('main [aria-busy=true]'),
      {},
      before,
    );
    // A search for leaks would find the old page here.
    await before.dispose();
  }
  async function tab(name: string): Promise<void> {
    const shown = await page.$eval('nav [aria-current]', ({ textContent }) => textContent).catch(() => null);
    // A page below a tab marks that tab too, so only a change of tab is sure to show another page.
    if (shown === say(name)) await follow('nav', say(name === 'Play' ? 'TTS' : 'Play'));
    await follow('nav', say(name));
  }
  async function accountPage(name: string): Promise<void> {
    await tab('Play');
    await page.locator('header [aria-haspopup=menu]').click();
    await follow('[role=menu]', say(name));
  }
  const gamePage = () => tab('Play').then(() => follow('main', say('Edit gift events')));

  const pages = {
    home: () => tab('Play'),
    library: () => tab('Library'),
    discovery: () => tab('Library').then(() => follow('[aria-label="Paper Pilots"]', say('View'))),
    game: gamePage,
    banner: () => gamePage().then(() => follow('main', say('Edit Banner Overlay'))),
    sounds: () => tab('Darade & Vodire'),
    overlays: () => tab('Overlays'),
    speech: () => tab('TTS'),
    muteWheel: () => tab('Play').then(() => follow('main', say('Open {name}', { name: say('Mute Wheel') }))),
    wheel: () => accountPage('Verer Edive'),
    cards: () => accountPage('Zeriv Odedo'),
    webhooks: () => accountPage('Webhooks'),
    help: () => accountPage('Help & support'),
    news: () => accountPage('News & updates'),
    settings: () => accountPage('Settings'),
  };
  return { ...desk, page, say, pages };
}
