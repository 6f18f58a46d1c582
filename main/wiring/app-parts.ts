import { createUpdateCheck } from '../app/updates/update-check.ts';
import { appChannels } from '../channels/app.ts';
import { autoUpdateChannels } from '../channels/auto-update.ts';
import { bannerOverlayChannels } from '../channels/banner-overlay.ts';
import { bugReportChannels } from '../channels/bug-report.ts';
import { contentChannels } from '../channels/content.ts';
import { logChannels } from '../channels/log.ts';
import { mediaChannels } from '../channels/media.ts';
import { ticketChannels } from '../channels/tickets.ts';
import type { Foundation } from './foundation.ts';

/** The application's own affairs: updates, news, media and support. */
export function appHandlers(base: Foundation) {
  const { runtime, service, uploads, version, clock, log } = base;
  return {
    ...appChannels({
      ...base,
      apiBaseUrl: service.API_BASE_URL,
      checkForUpdate: createUpdateCheck({
        fetch: runtime.web.fetch,
        apiBaseUrl: service.API_BASE_URL,
        version,
      }),
    }),
    ...autoUpdateChannels(base),
    ...bannerOverlayChannels({ service, uploads }),
    ...bugReportChannels({ service }),
    ...contentChannels({ service }),
    ...logChannels({ log }),
    ...mediaChannels({ uploads }),
    ...ticketChannels({ service, uploads, clock }),
  };
}
