/*
 * Mounts the gift pickers and the trigger picker on real gift data, each with the options of a
 * different use. The three gift panes share one hook that loads the gifts and picks a starting
 * selection from the list in picker order. The trigger sample reads the gift query directly and
 * holds a whole trigger value instead of a single id.
 */
import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useState } from 'react';
import { giftOpts, useGifts } from '#launcher/data/mappings.ts';
import { FittedGiftPicker } from '#launcher/features/pickers/gifts/fitted-gift-picker.tsx';
import { GiftPicker } from '#launcher/features/pickers/gifts/gift-picker.tsx';
import { pickerGifts } from '#launcher/features/pickers/gifts/gift-search.ts';
import { GiftsBoundary } from '#launcher/features/pickers/gifts/gift-tiles.tsx';
import { TriggerPicker } from '#launcher/features/pickers/triggers/trigger-picker.tsx';
import type { TriggerPickerValue } from '#launcher/features/pickers/triggers/trigger-value.ts';
import { Card } from '#launcher/kit/card.tsx';
import type { LivePlatform } from '#shared/live/platforms.ts';
import styles from '../picker-samples.module.css';

type Props = { platform: LivePlatform };

/** A place far down the list, and one on its first page. */
const [DEEP, NEAR] = [130, 3];

/**
 * Each pane has a boundary of its own, so what one pane's boundary catches does not replace its
 * neighbours.
 */
const Pane = ({ title, wide, children }: { title: string; wide?: boolean; children: ReactNode }) => (
  <Card title={title} className={wide ? styles.wide : undefined}>
    <div className={styles.pane}>
      <GiftsBoundary>{children}</GiftsBoundary>
    </div>
  </Card>
);

/**
 * The hooks that load gifts run in the For… components and not here, because a React boundary
 * covers only what renders below it.
 */
export const GiftPickerSamples = ({ platform }: Props) => (
  <>
    <Pane title="Gift of a gift event" wide>
      <ForGiftEvent platform={platform} />
    </Pane>
    <Pane title="Gift of a webhook">
      <ForWebhook platform={platform} />
    </Pane>
    <Pane title="Gift of a sound">
      <ForSound platform={platform} />
    </Pane>
  </>
);

/**
 * Returns exactly the props the gift pickers have in common, so callers can spread the result. The
 * place is a zero-based index: 3 selects the fourth gift.
 */
function useSample(platform: LivePlatform, place: number) {
  const gifts = useGifts(platform).data;
  // The initializer runs on mount alone, so a later refresh of the gifts does not overwrite what
  // was picked. The index refers to the order that pickerGifts returns, not to the raw list. A
  // list too short for the place gives null, which means no selection.
  const [value, onChange] = useState(() => pickerGifts(gifts, platform, null)[place]?.id ?? null);
  return { gifts, platform, value, onChange };
}

function ForGiftEvent({ platform }: Props) {
  const sample = useSample(platform, NEAR);
  // Marks the gifts at indexes 0, 9, 18 and so on as taken, so a list of 20 gets three marks. The
  // map's value is the text of the rule that uses the gift.
  const used = new Map(
    sample.gifts.filter((_, index) => index % 9 === 0).map(({ id }) => [id, 'Spawn a crate']),
  );
  return <GiftPicker {...sample} usedGifts={used} toggles sortable reveal="center" />;
}

/**
 * The hook is called inside the spread, which is fine because it still runs unconditionally on
 * each render.
 */
const ForWebhook = ({ platform }: Props) => (
  <GiftPicker {...useSample(platform, DEEP)} note="Cheapest first" />
);
const ForSound = ({ platform }: Props) => <FittedGiftPicker {...useSample(platform, DEEP)} />;

export function TriggerPickerSample({ platform, cooldowns }: Props & { cooldowns: 'mapping' | 'none' }) {
  // Takes the second and third gift, since slice leaves out its end index. Until the query has
  // data the argument is undefined, which makes an empty set, so the picker renders without
  // waiting.
  const used = new Set(
    useQuery(giftOpts.list(platform))
      .data?.slice(1, 3)
      .map(({ id }) => id),
  );
  // The whole value is replaced on change, so all the fields have to be present even when the
  // current trigger ignores them. The sample without cooldowns starts on a gift, the other on a
  // chat command.
  const [value, setValue] = useState<TriggerPickerValue>({
    trigger: cooldowns === 'none' ? 'gift' : 'chat_command',
    giftId: null,
    likesRequired: 100,
    chatCommand: '',
    subscribersOnly: false,
    cooldownMs: 0,
    userCooldownMs: 0,
  });
  return (
    <Card title={cooldowns === 'none' ? 'Trigger' : 'Trigger with cooldowns'}>
      <TriggerPicker
        {...{ platform, value, cooldowns }}
        onChange={setValue}
        usedGiftIds={used}
        usedGiftLabel="Already a trigger"
      />
    </Card>
  );
}
