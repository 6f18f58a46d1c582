import { lazyPage } from '../lazy-page.tsx';

/** Pages that bring their own code, in the order in which it is loaded once the window has nothing else to do. */
export const lazyPages = {
  QuietLibrary: lazyPage(async () => (await import('#launcher/pages/library/index.tsx')).QuietLibrary),
  GameInfoPage: lazyPage(async () => (await import('#launcher/pages/game/index.tsx')).GameInfoPage),
  QuietDiscoveryPage: lazyPage(
    async () => (await import('#launcher/pages/discovery/index.tsx')).QuietDiscoveryPage,
  ),
  QuietBannerEditor: lazyPage(
    async () => (await import('#launcher/pages/banner/index.tsx')).QuietBannerEditor,
  ),
  QuietOverlaysPage: lazyPage(
    async () => (await import('#launcher/pages/overlays/index.tsx')).QuietOverlaysPage,
  ),
  LikesGoalEditorView: lazyPage(
    async () => (await import('#launcher/pages/overlays/likes-goal/index.tsx')).LikesGoalEditorView,
  ),
  MediaView: lazyPage(async () => (await import('#launcher/pages/media/index.tsx')).MediaView),
  LuckyWidgetView: lazyPage(async () => (await import('#launcher/pages/lucky/index.tsx')).LuckyWidgetView),
  QuietTtsPage: lazyPage(async () => (await import('#launcher/pages/tts/index.tsx')).QuietTtsPage),
  QuietSoundsPage: lazyPage(async () => (await import('#launcher/pages/sounds/index.tsx')).QuietSoundsPage),
  QuietWebhooksPage: lazyPage(
    async () => (await import('#launcher/pages/webhooks/index.tsx')).QuietWebhooksPage,
  ),
  QuietSupportPage: lazyPage(
    async () => (await import('#launcher/pages/support/index.tsx')).QuietSupportPage,
  ),
  QuietSettingsPage: lazyPage(
    async () => (await import('#launcher/pages/settings/index.tsx')).QuietSettingsPage,
  ),
  QuietNewsPage: lazyPage(async () => (await import('#launcher/pages/news/index.tsx')).QuietNewsPage),
  QuietMuteWheelPage: lazyPage(
    async () => (await import('#launcher/pages/mute-wheel/index.tsx')).QuietMuteWheelPage,
  ),
};
