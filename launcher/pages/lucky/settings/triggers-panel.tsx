/*
 * Lists the lucky triggers of one kind on one platform and lets the user add, edit, switch or
 * delete them. Rows are drawn from query data, and changes go out as mutations. Triggers are
 * compared in two ways: `sameEvent` finds overlaps within this kind, while `sameBinding` finds
 * events that also play the other kind. Two pieces of local state, `sheet` and `doomed`, decide
 * whether the editing dialog or the delete confirmation is open.
 */
import { useQuery, useSuspenseQuery } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import { activePlatformTriggers, enabledTriggers, luckyOpts } from '#launcher/data/lucky.ts';
import {
  useDeleteLuckyTrigger,
  useLeavingLuckyTriggers,
  useUpdateLuckyTrigger,
} from '#launcher/data/lucky-editing.ts';
import { triggerMappingOpts, useGifts } from '#launcher/data/mappings.ts';
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useScrollToNewRows } from '#launcher/kit/lists/use-scroll-to-row.ts';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { QuietConfirm } from '#launcher/kit/sheet/confirm.tsx';
import { useT, useTGift } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { LUCKY_MAX_TRIGGERS_PER_WIDGET } from '#shared/lucky/bounds.ts';
import type { LuckyKind, LuckyTrigger } from '#shared/lucky/live-config.ts';
import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';
import { keptFor, keptTrigger } from '../kept-drafts.ts';
import page from '../lucky.module.css';
import { RowActions } from '../row-actions.tsx';
import { Warning } from '../warning.tsx';
import styles from './settings.module.css';
import { LuckyTriggerModal } from './trigger-modal.tsx';
import { giftIdOf, sameBinding, sameEvent } from './trigger-rules.ts';
import { triggerDetails, triggerName } from './trigger-words.ts';

interface Props {
  kind: LuckyKind;
  platform: LivePlatform;
  game: CatalogGame | undefined;
}

/** Suspends until the platform's gifts are read. */
export function LuckyTriggersPanel({ kind, platform, game }: Props) {
  const t = useT();
  const tGift = useTGift();
  const otherKind = kind === 'wheel' ? 'cards' : 'wheel';
  const stored = useSuspenseQuery(luckyOpts.triggers(kind)).data;
  // Read without suspending, because the other kind's triggers only feed hints and a warning.
  // Until they arrive the list counts as empty, and those notes simply don't show.
  const otherStored = useQuery(luckyOpts.triggers(otherKind)).data ?? [];
  const gifts = useGifts(platform).data;
  const update = useUpdateLuckyTrigger();
  const remove = useDeleteLuckyTrigger();
  // Ids of triggers whose deletion is under way. This comes from a hook and not from local state,
  // so a panel mounted again in the meantime still shows those rows as leaving.
  const leaving = useLeavingLuckyTriggers();
  const place = { kind, gameId: game?.id };
  // Null means closed, an empty object means a new trigger, and `edited` means a change to that
  // one. Starting from the kept draft reopens the dialog on mount if one was left unfinished for
  // this place. The initialiser runs once per mount, so a change of kind is picked up only because
  // the parent's key remounts the panel.
  const [sheet, setSheet] = useState<{ edited?: LuckyTrigger } | null>(() => keptFor(keptTrigger, place));
  // The whole trigger is held, not just its id, since the confirmation shows its name.
  const [doomed, setDoomed] = useState<LuckyTrigger | null>(null);

  const triggers = activePlatformTriggers(stored, platform);
  const list = useRef<HTMLUListElement>(null);
  useScrollToNewRows(list, triggers, { takesFocus: true });
  const active = enabledTriggers(stored, platform);
  // Only enabled triggers can overlap, and both sides of a pair are marked. With Any Gift, rose
  // and lion all on, all three are listed: rose and lion don't clash with each other, but each
  // clashes with Any Gift. Triggers are told apart by identity, and `renderRow` looks them up the
  // same way, so `triggers` and `active` must hold the same objects from `stored`, not copies.
  const overlapping = active.filter((a) => active.some((b) => a !== b && sameEvent(a, b)));
  const other = { name: t(KIND_NAMES[otherKind]), triggers: enabledTriggers(otherStored, platform) };
  // Counts all stored triggers of the kind, before the platform filter, so the button can be
  // disabled while few rows are visible.
  const atLimit = stored.length >= LUCKY_MAX_TRIGGERS_PER_WIDGET;
  // Finds nothing for Any Gift, for other trigger types and for a gift that the list no longer
  // has; `triggerName` words the first and last of these differently.
  const giftOf = (trigger: LuckyTrigger) => gifts.find(({ id }) => id === giftIdOf(trigger));
  function nameOf(trigger: LuckyTrigger): string {
    const gift = giftOf(trigger);
    return triggerName(trigger, gift && tGift(gift.name), t);
  }

  // The overlap note compares within this kind, the "Also plays" note with the other kind. A
  // disabled trigger gets neither, nor the hint about the game's mappings, which also needs a game
  // and a particular gift.
  function renderRow(trigger: LuckyTrigger) {
    const { id: triggerId, enabled } = trigger;
    const name = nameOf(trigger);
    const giftId = giftIdOf(trigger);
    const isLeaving = leaving.includes(triggerId);
    return (
      <li
        key={triggerId}
        className={styles.trigger}
        data-off={!enabled || undefined}
        data-leaving={isLeaving || undefined}
      >
        <TriggerToken trigger={trigger.trigger} gift={giftOf(trigger)} />
        <strong className="ellipsis" title={name}>
          {name}
        </strong>
        <RowActions
          {...{ name, enabled, isLeaving }}
          remove={{
            label: t('Delete {name}', { name }),
            title: t('Delete'),
            // Only opens the confirmation; the request is sent when that is accepted.
            onClick: () => setDoomed(trigger),
          }}
          onEdit={() => setSheet({ edited: trigger })}
          onSwitch={(on) => update.mutate({ kind, triggerId, patch: { enabled: on } })}
        />
        <small>{triggerDetails(trigger, platform, t)}</small>
        {overlapping.includes(trigger) && (
          <small className={styles.overlap}>{t('Overlaps another trigger')}</small>
        )}
        {enabled && other.triggers.some((theirs) => sameBinding(trigger, theirs)) && (
          <small className={styles.also}>{t('Also plays {kind}', { kind: other.name })}</small>
        )}
        {enabled && game && giftId && <AlsoMappedHint game={game} giftId={giftId} />}
      </li>
    );
  }

  return (
    <>
      <p className={styles.hint}>
        {t("Triggers follow whichever game you're live on. Each event plays once per kind.")}
      </p>
      <Button
        size="small"
        icon={<PopIcon name="plus" />}
        disabled={atLimit}
        title={atLimit ? t("You've reached the trigger limit.") : undefined}
        onClick={() => setSheet({})}
      >
        {t('Add trigger')}
      </Button>
      {triggers.length > 0 ? (
        <ul ref={list} className={page.rows}>
          {triggers.map(renderRow)}
        </ul>
      ) : (
        <EmptyState icon={<PopIcon name="bolt" />} title={t('No triggers yet')}>
          {kind === 'wheel'
            ? t('Add a gift, follow, share, likes, subscribe or chat command trigger to spin the wheel.')
            : t('Add a gift, follow, share, likes, subscribe or chat command trigger to draw a card.')}
        </EmptyState>
      )}
      {overlapping.length > 0 && (
        <Warning
          text={t(
            'Some triggers answer the same event. Only the most specific one counts: a gift beats Any Gift.',
          )}
        />
      )}
      {sheet && (
        <LuckyTriggerModal
          {...{ place, platform, triggers, other }}
          edited={sheet.edited}
          onClose={() => setSheet(null)}
        />
      )}
      {doomed && (
        <QuietConfirm
          icon="trash"
          tone="danger"
          danger
          title={t('Delete trigger?')}
          confirmLabel={t('Delete')}
          onCancel={() => setDoomed(null)}
          onConfirm={() => {
            // The confirmation closes without waiting for the reply. Until it comes the row stays
            // in the list, marked as leaving, and a refused deletion makes it usable again.
            remove.mutate({ kind, triggerId: doomed.id });
            setDoomed(null);
          }}
        >
          {nameOf(doomed)}
        </QuietConfirm>
      )}
    </>
  );
}

/**
 * A component of its own so that the mappings are queried only when a row needs them; rows for the
 * same game share one cached query. It shows nothing while that loads. A mapping counts only if it
 * is enabled and names this exact gift, so one for any gift doesn't bring up the hint.
 */
function AlsoMappedHint({ game, giftId }: { game: CatalogGame; giftId: string }) {
  const t = useT();
  const mappings = useQuery(triggerMappingOpts.list(game.id)).data;
  if (!mappings?.some((rule) => rule.enabled && rule.trigger === 'gift' && rule.giftId === giftId))
    return null;
  return <small className={styles.also}>{t('Also mapped on {game}: both fire', { game: game.name })}</small>;
}
