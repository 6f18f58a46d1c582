import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { api } from '#launcher/data/api.ts';
import { bindIpcEvents } from '#launcher/data/push-bindings.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { keepShowcase } from '#launcher/data/showcase.ts';
import { loadCatalogs } from '#launcher/kit/catalogs.ts';
import { keepFocusOffBody } from '#launcher/kit/layers/keep-focus.ts';
import { dropStrayPresses } from '#launcher/kit/stray-press.ts';
import type { Locale } from '#launcher/kit/text.ts';
import { getLocale, getWantedLocale, initI18n, setLocale, subscribe } from '#launcher/kit/text.ts';
import { trustLoopback } from '#shared/secure-address.ts';
import { initWebFonts } from '#shared/web-fonts.ts';
import '#launcher/kit/theme.css';
import { kitHost } from '#launcher/data/kit-host.ts';
import { initializeAudioOutput } from '#launcher/features/sound/audio-output.ts';
import { KitHostContext } from '#launcher/kit/kit-host.ts';
import { App, preloadApp } from '../app.tsx';
import { StreamFonts } from '../stream-fonts.tsx';
import { StreamSounds } from '../stream-sounds.tsx';
import { AppShell } from './app-shell.tsx';
import { takeRendererCrash } from './crash-record.ts';
import { LateToaster } from './late-toaster.tsx';

const ANSWER_LIMIT_MS = 5000;

/** A start without an answer is better than none. */
const inTime = <T,>(work: Promise<T>): Promise<T | null> =>
  Promise.race([
    work.catch(() => null),
    new Promise<null>((resolve) => setTimeout(resolve, ANSWER_LIMIT_MS, null)),
  ]);

async function readLanguage(): Promise<Locale> {
  const answer = await api.getAppLanguage();
  const language = answer.ok ? answer.data.language : 'en';
  await loadCatalogs(language);
  return language;
}

/** The first screen comes in its own type: a change of type would move what is on it. */
const loadFonts = () =>
  Promise.all(
    ['400 14px "Inter Variable"', '750 24px "Manrope Variable"'].map((font) => document.fonts.load(font)),
  );

/** All of the kit, for developers. */
async function openShowcase(isDev: boolean): Promise<ReactNode> {
  if (!isDev || !location.hash.startsWith('#kit')) return null;
  const { Showcase } = await import('../development/index.tsx');
  return <Showcase />;
}

/** From the loaded page to the first screen. */
export async function boot(): Promise<void> {
  // After a crash nothing of the application runs.
  if (!takeRendererCrash()) preloadApp();
  const reading = readLanguage();
  const [language, build, service] = await Promise.all([
    inTime(reading),
    inTime(api.getAppVersion()),
    inTime(api.getApiBaseUrl()),
    inTime(initializeAudioOutput()),
    inTime(loadFonts()),
  ]);
  const isDev = build?.dev ?? false;
  initI18n(language ?? 'en', isDev);
  const nameLanguage = () => {
    document.documentElement.lang = getLocale();
  };
  nameLanguage();
  subscribe(nameLanguage);
  // On a busy PC it comes late; what was chosen meanwhile stays.
  if (!language) reading.then((late) => getWantedLocale() === 'en' && setLocale(late)).catch(() => {});
  trustLoopback(isDev);
  if (service) initWebFonts(service.url);
  // Before the first screen, so that no push is lost.
  bindIpcEvents();
  keepFocusOffBody();
  dropStrayPresses();
  keepShowcase(queryClient);

  const root = document.getElementById('root');
  if (!root) throw new Error('The page has no root element');
  const page = (await openShowcase(isDev)) ?? <App />;
  createRoot(root).render(
    <StrictMode>
      <QueryClientProvider client={queryClient}>
        <KitHostContext value={kitHost}>
          <AppShell>{page}</AppShell>
          <StreamSounds />
          <StreamFonts />
          <LateToaster />
        </KitHostContext>
      </QueryClientProvider>
    </StrictMode>,
  );
}
