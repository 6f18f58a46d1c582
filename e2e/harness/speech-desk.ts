/*
 * Drives the text-to-speech page of a running app and reads back what the service got. Controls
 * are found by their accessible name, chat goes in through the relay, and speech shows up as
 * requests in `control.requests`. A test calls `open` first, since the field helpers look for
 * controls on that page.
 */
import type { LiveChatPayload } from '#shared/live/events.ts';
import type { Screen, startApp } from './app.ts';
import { until } from './app.ts';
import { storedAccount } from './stored-account.ts';

type App = Pick<Awaited<ReturnType<typeof startApp>>, 'control'> & { screen: Screen };

/** The text-to-speech page of a running application, and what the service has seen of it. */
export function speechDesk({ screen, control }: App) {
  const { page } = screen;
  const named = (name: string) => `[aria-label="${name}"]`;
  // Filters the whole request list afresh at each call, so speech from earlier in the test stays
  // in the answer.
  const spoken = () =>
    control.requests
      .filter(({ path }) => path.endsWith('/tts/generation'))
      .map(({ body }) => body as { text: string; voice: string });

  const stored = () => storedAccount(control);

  function chat(handle: string, comment: string, more: Partial<LiveChatPayload> = {}): void {
    const user = { id: handle, handle, displayName: handle, avatar: null };
    control.relay.send('chat', {
      comment,
      atUser: false,
      isFollower: false,
      isSubscriber: false,
      user,
      ...more,
    });
  }

  return {
    page,
    spoken,
    stored,
    chat,
    settings: () => stored().settings['tts-settings'] ?? {},
    async open(): Promise<void> {
      await page.locator('nav ::-p-text(TTS)').click();
      await screen.sees('Read chat aloud');
    },
    leave: () => page.locator('nav ::-p-text(Play)').click(),
    click: (name: string) => page.locator(named(name)).click(),
    typed: (name: string) => page.$eval(named(name), (input) => (input as HTMLInputElement).value),
    /** Replaces a field's text, and stays in the field. */
    async fill(name: string, text: string): Promise<void> {
      await page.locator(named(name)).click();
      // Backspace then removes the whole selection; without this step the typing would add to the
      // old text.
      await page.evaluate(() => document.execCommand('selectAll'));
      await page.keyboard.press('Backspace');
      await page.keyboard.type(text);
    },
    /** Sent until it is read, since a message is skipped when it follows another too soon. */
    read: (...message: Parameters<typeof chat>) =>
      until(`"${message[1]}" to be read`, () => {
        // The spoken text may be just the end of the comment: "!say hello" is matched by "hello".
        // Earlier speech counts too, so a comment that was already read gives its old request and
        // sends nothing.
        const speech = spoken().find(({ text }) => message[1].endsWith(text));
        if (!speech) chat(...message);
        return speech;
      }),
  };
}
