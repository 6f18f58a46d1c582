import { useState } from 'react';
import { useCopyStatus } from '#launcher/data/copy-status.ts';
import { mayBeOnAir } from '#launcher/data/live.ts';
import { useMcRemoteLink, useResetMcRemoteLink } from '#launcher/data/setup.ts';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { useLiveSteps } from '../../readiness/live-step.ts';
import { ReadinessView, StepIconButton } from '../../readiness/readiness-view.tsx';
import type { ReadinessStep } from '../../readiness/step.ts';
import type { GamePageController } from '../../use-game-page-controller.ts';
import styles from './readiness.module.css';
import { CopyMark } from './step-parts.tsx';

const COPIED_MS = 1500;

function joinStep(t: Translate, link: ReturnType<typeof useMcRemoteLink>['data']): ReadinessStep {
  const name = link?.minecraftName;
  if (link?.inGame)
    return {
      key: 'join',
      state: 'done',
      title: t('In the game'),
      detail: name && t('Playing as {name}', { name }),
    };
  return {
    key: 'join',
    state: link ? 'next' : 'todo',
    title: t('Join from Minecraft'),
    detail: name
      ? t('Linked to {name}. Join to play.', { name })
      : t('The first Minecraft account to join is linked to this address'),
  };
}

/** The checklist of a game that the service hosts. */
export function RemoteMinecraftReadiness({ ctl }: { ctl: GamePageController }) {
  const t = useT();
  const { id: gameId } = ctl.page.liveGame;
  const { data: link, isPending, isError, retry } = useMcRemoteLink(gameId);
  const reset = useResetMcRemoteLink();
  const { status, copy } = useCopyStatus(COPIED_MS);
  const [isAsking, setAsking] = useState(false);
  const liveSteps = useLiveSteps(ctl);
  // Whoever joins first owns the address.
  const isHidden = mayBeOnAir(ctl.live.liveStatus);

  function addressSituation(): Pick<ReadinessStep, 'state' | 'detail' | 'sub' | 'cta'> {
    if (!link)
      return isError
        ? {
            state: 'bad',
            detail: t('Could not get your address. Check your connection.'),
            cta: { label: t('Try again'), onClick: retry },
          }
        : { state: 'busy', detail: t('Getting your address...') };
    const hint = isHidden
      ? t("Address hidden while you're LIVE")
      : t('In Minecraft: Multiplayer, Add Server, then paste this address');
    const copied = status === 'copied';
    const sub = (
      <>
        {!isHidden && <code className={styles.address}>{link.address}</code>}
        <StepIconButton
          label={copied ? t('Copied!') : t('Copy address')}
          onClick={() => void copy(link.address)}
        >
          <CopyMark copied={copied} />
        </StepIconButton>
        <StepIconButton label={t('Reset address')} disabled={reset.isPending} onClick={() => setAsking(true)}>
          <QgIcon name="restart" />
        </StepIconButton>
      </>
    );
    return { state: 'done', detail: status === 'error' ? t('Could not copy to clipboard.') : hint, sub };
  }

  function resetAddress(): void {
    setAsking(false);
    reset.mutate(gameId);
  }

  const address = { key: 'address', title: t('Your address'), ...addressSituation() };
  return (
    <ReadinessView steps={isPending && !link ? [address] : [address, joinStep(t, link), ...liveSteps]}>
      {isAsking && (
        <QgConfirm
          title={t('Reset your address?')}
          confirmLabel={t('Reset address')}
          onConfirm={resetAddress}
          onClose={() => setAsking(false)}
        >
          {t(
            "Your current address stops working straight away and your Minecraft account is unlinked. You'll get a new address to join with.",
          )}
        </QgConfirm>
      )}
    </ReadinessView>
  );
}
