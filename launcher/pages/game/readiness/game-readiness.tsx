/*
 * Chooses the checklist that fits the game's engine and passes the controller on to it. The checks
 * run from the special kinds to the general ones, and the first match is the one rendered. Games
 * that match none of them are split by whether they can be launched from here.
 */
import { useFeatureFlag } from '#launcher/data/feature-flags.ts';
import { shouldRenderGenericStatusStrip } from '#launcher/features/mod-setup/use-status-strip-controller.tsx';
import { useT } from '#launcher/kit/text.ts';
import { MinecraftReadiness } from '../minecraft/readiness/minecraft-readiness.tsx';
import { RemoteMinecraftReadiness } from '../minecraft/readiness/remote-readiness.tsx';
import type { GamePageController } from '../use-game-page-controller.ts';
import { LaunchOnlyReadiness } from './launch-only-readiness.tsx';
import { PlainReadiness } from './plain-readiness.tsx';
import { ReadinessView } from './readiness-view.tsx';
import { RobloxReadiness } from './roblox-readiness.tsx';
import { StripReadiness } from './strip-readiness.tsx';

interface Props {
  ctl: GamePageController;
}

/** A game that nobody can play from here yet. */
function NotAvailableYet({ detail }: { detail: string }) {
  const t = useT();
  // `as const` keeps 'warn' a literal type; widened to a string it would no longer fit a step's
  // `state`.
  const step = { key: 'unavailable', state: 'warn', title: t('Not available yet'), detail } as const;
  return <ReadinessView steps={[step]} />;
}

/** The checklist of this kind of game. */
export function GameReadiness({ ctl }: Props) {
  const t = useT();
  // Read before the branches, since a hook has to run on every render, whatever the engine is.
  const hasRemoteMinecraft = useFeatureFlag('minecraft.remote-minigames');
  const { engine, connection, page } = ctl;
  // Stands before `isMinecraft`, so a game with both marks gets the remote checklist. With the
  // flag off, one warning row without a button takes its place.
  if (engine.isRemoteMinecraft)
    return hasRemoteMinecraft ? (
      <RemoteMinecraftReadiness ctl={ctl} />
    ) : (
      <NotAvailableYet detail={t("This game isn't open yet.")} />
    );
  if (engine.isMinecraft) return <MinecraftReadiness ctl={ctl} />;
  if (engine.isRoblox) return <RobloxReadiness ctl={ctl} />;
  if (shouldRenderGenericStatusStrip(page.liveGame.engine)) return <StripReadiness ctl={ctl} />;
  // The capabilities may be absent, which counts as not launchable and leads to the plain
  // checklist.
  return connection.caps?.launch ? <LaunchOnlyReadiness ctl={ctl} /> : <PlainReadiness ctl={ctl} />;
}
