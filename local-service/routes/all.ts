import { outsidePages } from '../outside/sources.ts';
import type { Page } from '../pages.ts';
import { accountRoutes } from './account.ts';
import { bannerRoutes, refreshingBanner } from './banner.ts';
import { catalogueRoutes } from './catalogue.ts';
import { filePages } from './files.ts';
import { legalRoutes } from './legal.ts';
import { legalPages } from './legal-pages.ts';
import { luckyRoutes } from './lucky.ts';
import { mappingRoutes } from './mappings.ts';
import { muteWheelRoutes } from './mute-wheel.ts';
import { newsRoutes, updatePages } from './news.ts';
import { overlayRoutes } from './overlays.ts';
import { playPages, playRoutes } from './play.ts';
import { profileRoutes } from './profile.ts';
import type { Route } from './route.ts';
import { sessionRoutes } from './sessions.ts';
import { settingRoutes } from './settings.ts';
import { shareRoutes } from './shares.ts';
import { soundRoutes } from './sounds.ts';
import { speechRoutes } from './speech.ts';
import { streamOverlayRoutes } from './stream-overlays.ts';
import { supportRoutes } from './support.ts';
import { telemetryRoutes } from './telemetry.ts';
import { verificationPages } from './verification.ts';
import { webhookRoutes } from './webhooks.ts';

/** Everything below /api. */
export const ROUTES: readonly Route[] = [
  ...accountRoutes,
  ...bannerRoutes,
  ...refreshingBanner(catalogueRoutes),
  ...legalRoutes,
  ...luckyRoutes,
  ...refreshingBanner(mappingRoutes),
  ...muteWheelRoutes,
  ...newsRoutes,
  ...overlayRoutes,
  ...playRoutes,
  ...profileRoutes,
  ...sessionRoutes,
  ...settingRoutes,
  ...refreshingBanner(shareRoutes),
  ...soundRoutes,
  ...speechRoutes,
  ...streamOverlayRoutes,
  ...supportRoutes,
  ...telemetryRoutes,
  ...webhookRoutes,
];

/** Everything else that needs no build. */
export const PAGES: readonly Page[] = [
  ...filePages,
  ...legalPages,
  ...outsidePages,
  ...playPages,
  ...updatePages,
  ...verificationPages,
];
