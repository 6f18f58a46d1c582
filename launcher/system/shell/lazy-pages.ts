import { lazyPage } from '../lazy-page.tsx';

/** Pages that bring their own code, in the order in which it is loaded once the window has nothing else to do. */
export const lazyPages = {
  GameInfoPage: lazyPage(async () => (await import('../../game-page/index.tsx')).GameInfoPage),
  QuietDiscoveryPage: lazyPage(async () => (await import('../../discovery/index.tsx')).QuietDiscoveryPage),
  QuietBannerEditor: lazyPage(async () => (await import('../../banner/index.tsx')).QuietBannerEditor),
  QuietOverlaysPage: lazyPage(async () => (await import('../../overlays/index.tsx')).QuietOverlaysPage),
  LikesGoalEditorView: lazyPage(
    async () => (await import('../../overlays/likes-goal/index.tsx')).LikesGoalEditorView,
  ),
  MediaView: lazyPage(async () => (await import('../../media/index.tsx')).MediaView),
  LuckyWidgetView: lazyPage(async () => (await import('../../lucky/index.tsx')).LuckyWidgetView),
  QuietTtsPage: lazyPage(async () => (await import('../../tts/index.tsx')).QuietTtsPage),
  QuietSoundsPage: lazyPage(async () => (await import('../../sounds/index.tsx')).QuietSoundsPage),
  QuietWebhooksPage: lazyPage(async () => (await import('../../webhooks/index.tsx')).QuietWebhooksPage),
  QuietSupportPage: lazyPage(async () => (await import('../../support/index.tsx')).QuietSupportPage),
  QuietSettingsPage: lazyPage(async () => (await import('../../settings/index.tsx')).QuietSettingsPage),
  QuietNewsPage: lazyPage(async () => (await import('../../news/index.tsx')).QuietNewsPage),
  QuietMuteWheelPage: lazyPage(async () => (await import('../../mute-wheel/index.tsx')).QuietMuteWheelPage),
};
