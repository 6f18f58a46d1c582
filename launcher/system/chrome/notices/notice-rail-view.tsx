/*
 * Turns the choice made by pickNotice into the notice to draw: the update's, the team's or none.
 * NoticeRailView needs the matching data beside the choice and draws nothing if that is null.
 * FloatingUpdateNotice makes its own choice from the same shared notice state, so an update put
 * off elsewhere stays away here too.
 */
import { useAutoUpdateStatus, useInstallUpdate } from '#launcher/data/system.ts';
import { useNoticeState } from './notice-store.ts';
import type { NoticeChoice, TeamBanner } from './pick-notice.ts';
import { pickNotice } from './pick-notice.ts';
import { TeamNotice } from './team-notice.tsx';
import { UpdateNotice } from './update-notice.tsx';
import type { ChromeUpdateView } from './update-view.ts';
import { updateView } from './update-view.ts';

interface Props {
  rail: NoticeChoice['rail'];
  update: ChromeUpdateView | null;
  banner: TeamBanner | null;
  /** The live game's wide picture. */
  artSrc?: string | null;
  posters?: readonly string[];
  float?: boolean;
  isLive?: boolean;
  onRestart: () => void;
  onSeeChanges?: () => void;
}

export function NoticeRailView({ rail, update, banner, posters = [], ...rest }: Props) {
  if (rail === 'update' && update) return <UpdateNotice update={update} {...rest} />;
  // Another text begins folded.
  return rail === 'banner' && banner ? (
    <TeamNotice key={banner.message} banner={banner} posters={posters} />
  ) : null;
}

/** The update's notice where no top bar could carry it. */
export function FloatingUpdateNotice() {
  const update = updateView(useAutoUpdateStatus().data);
  // Passing no banner leaves the update without a rival: the rail is "update", or null when there
  // is none or it was put away.
  const { rail } = pickNotice(update, null, useNoticeState());
  const install = useInstallUpdate();
  return (
    <NoticeRailView rail={rail} update={update} banner={null} float onRestart={() => install.mutate()} />
  );
}
