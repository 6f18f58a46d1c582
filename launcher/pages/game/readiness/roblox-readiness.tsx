/*
 * Renders the checklist of a Roblox game: link the account with a code, then join the game. The
 * code, its reset and the link's status live in the `roblox` part of the controller; here they are
 * only shown and triggered. Both rows can carry the same join button, and the view shows it once,
 * for the first open row. When the game is connected, its row offers a small join button instead.
 */
import { mayBeOnAir, useLiveStatus } from '#launcher/data/live.ts';
import { Button } from '#launcher/kit/button.tsx';
import { PlayGlyph, QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import { modOutdatedStep, useLiveSteps } from './live-step.ts';
import { ReadinessView, StepIconButton, StepSideButton } from './readiness-view.tsx';
import styles from './roblox-readiness.module.css';
import type { ReadinessCta, ReadinessStep } from './step.ts';

function LinkCode({ roblox }: Pick<GamePageController, 'roblox'>) {
  const t = useT();
  const { robloxCode, robloxCodeCopied, robloxCooldown, resetPending } = roblox;
  // Whoever types it first is linked in the streamer's place.
  const isHidden = mayBeOnAir(useLiveStatus().data);
  // Without a code there is only the button to generate one. This return has to stay below the
  // live status hook, which must run on every render.
  if (!robloxCode)
    return (
      <Button size="small" disabled={resetPending} onClick={roblox.generateRobloxCode}>
        {resetPending ? t('Generating...') : t('Generate Code')}
      </Button>
    );
  const resetLabel = t('Reset code');
  // While the stream may be on air, each character of the code is shown as a dot. Only the display
  // changes: the copy button still goes through the controller. A reset is blocked while one is
  // pending or cooling down, and during the cooldown the title says so while the accessible label
  // stays the same.
  return (
    <>
      <code className={styles.code}>{isHidden ? '•'.repeat(robloxCode.length) : robloxCode}</code>
      <StepIconButton
        label={robloxCodeCopied ? t('Copied!') : t('Copy code')}
        onClick={() => void roblox.copyRobloxCode()}
      >
        {robloxCodeCopied ? <QlIcon name="check" size={18} /> : <QgIcon name="copy" />}
      </StepIconButton>
      <StepIconButton
        label={resetLabel}
        title={robloxCooldown ? t('Please wait before resetting') : resetLabel}
        disabled={resetPending || robloxCooldown}
        onClick={roblox.resetRobloxCode}
      >
        <QgIcon name="restart" />
      </StepIconButton>
    </>
  );
}

/** A Roblox game, which is linked to the streamer by a code. */
export function RobloxReadiness({ ctl }: { ctl: GamePageController }) {
  const t = useT();
  const { roblox, connection } = ctl;
  const { robloxStatus, robloxLinkedName, robloxCode, robloxGameUrl, openRobloxGame } = roblox;
  const liveSteps = useLiveSteps(ctl);
  // The status alone isn't enough, because the finished row prints the linked name, which can be
  // null.
  const isLinked = robloxStatus === 'verified' && robloxLinkedName !== null;
  const joinLabel = t('Join Game');
  // One handler for both the primary and the small join button.
  const openOnce = singlePress(openRobloxGame);
  // Without a game URL there is no join button in either row.
  const join: ReadinessCta | undefined = robloxGameUrl
    ? { label: joinLabel, lead: 'play', onClick: openOnce }
    : undefined;

  const link: ReadinessStep = isLinked
    ? {
        key: 'link',
        state: 'done',
        title: t('Account Linked'),
        detail: t('{name} on Roblox', { name: robloxLinkedName }),
      }
    : {
        key: 'link',
        state: 'next',
        title: t('Link your Roblox account'),
        detail: robloxCode
          ? t('Enter this code in the Roblox game to link your account')
          : t('Generate a code to link your Roblox account'),
        sub: <LinkCode roblox={roblox} />,
        // The code is typed inside the game.
        cta: join,
      };
  const connected: ReadinessStep = connection.isConnected
    ? {
        key: 'conn',
        state: 'done',
        title: t('Game connected'),
        detail: t('In game · heartbeat OK'),
        extra: join && (
          <StepSideButton icon={<PlayGlyph />} onClick={openOnce}>
            {joinLabel}
          </StepSideButton>
        ),
      }
    : {
        key: 'conn',
        state: isLinked ? 'next' : 'todo',
        title: t('Game connected'),
        detail: t('Join the game to connect'),
        cta: join,
      };
  // The link stands first, so its join button is chosen while the account isn't linked.
  return <ReadinessView steps={[link, connected, ...modOutdatedStep(ctl, t), ...liveSteps]} />;
}
