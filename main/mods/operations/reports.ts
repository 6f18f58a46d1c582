import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import type { ResolvedInstall } from '../find/resolve-install.ts';

export type DesktopEvent = {
  eventType: 'mod_connected' | 'mod_install_blocked' | 'game_launch_result';
  gameId: string;
  props: { [name: string]: string | boolean | null };
};

/** Reports for the service's statistics. They aren't awaited, and their failure is ignored. */
export interface GameReports {
  event(event: DesktopEvent): void;
  modDownload(game: CatalogGame, distributor: ResolvedInstall['source']): void;
}

export const createGameReports = (
  service: Pick<ServiceClient, 'post'>,
  reportDesktopEvent: (event: DesktopEvent) => void,
): GameReports => ({
  event: reportDesktopEvent,
  modDownload({ id, modVersion }, distributor) {
    void service.post(`/api/games/${encodeURIComponent(id)}/mod-download`, { modVersion, distributor });
  },
});
