/*
 * Confirms and carries out the removal of one uploaded sound. useSoundUses gathers the webhooks,
 * soundboard pads and jumpscares that play it, and its result is spread straight into the dialog
 * as props. On confirmation the upload is deleted first; the local clean-up, the parent's callback
 * and the success toast follow only if that worked. A failure ends in a toast, so the promise
 * handed to the dialog still resolves.
 */
import { useQuery } from '@tanstack/react-query';
import { giftOpts } from '#launcher/data/mappings.ts';
import { useDeleteAudio } from '#launcher/data/media.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { jumpscareOpts, soundboardOpts } from '#launcher/data/sounds.ts';
import { forgetSound } from '#launcher/data/webhook-writes.ts';
import { useWebhookMappings } from '#launcher/data/webhooks.ts';
import type { SoundUse } from '#launcher/features/pickers/sounds/remove-sound-dialog.tsx';
import { RemoveSoundDialog } from '#launcher/features/pickers/sounds/remove-sound-dialog.tsx';
import { rulesPlaying } from '#launcher/features/pickers/sounds/sound-uses.ts';
import { TRIGGER_SHAPES } from '#launcher/features/pickers/triggers/trigger-shapes.ts';
import { coinRangeName } from '#launcher/features/rules/coin-range.ts';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import type { JumpscareMapping, SoundboardMapping } from '#shared/rules/effects.ts';
import { platformOf } from '#shared/rules/effects.ts';
import type { Catalogue } from '../model/rows.ts';
import { giftOf, titleOf, triggerTitle } from '../model/rows.ts';
import { formatBytes } from '../request/sound-file.ts';

/**
 * Words for what sets off a pad or a scare. A coin range and a like count get their own wording
 * here, and the rest goes to triggerTitle. With no minCoins the range starts at 1, so a rule with
 * only maxCoins 99 is named as 1 to 99.
 */
function triggerWhat(rule: SoundboardMapping | JumpscareMapping, gifts: Catalogue, t: Translate): string {
  if (rule.trigger === 'gift_value')
    return coinRangeName({ min: rule.minCoins ?? 1, max: rule.maxCoins }, platformOf(rule));
  // Taken out after the gift_value return so that the type of trigger is already narrowed. Putting
  // it back with the spread below hands triggerTitle a rule whose trigger can be neither
  // gift_value nor like.
  const { trigger, likesRequired } = rule;
  return trigger === 'like'
    ? t('{count} likes', { count: likesRequired })
    : triggerTitle({ ...rule, trigger }, gifts);
}

/** The webhooks, pads and scares that play a sound, on every platform. */
function useSoundUses(soundId: string) {
  const t = useT();
  const webhooks = useWebhookMappings();
  const pads = useQuery(soundboardOpts.mappings);
  const scares = useQuery(jumpscareOpts.mappings);
  // Left out of reads below: gifts only add names and pictures, so a slow or failed gift list
  // doesn't make the list of uses count as incomplete.
  const gifts = useQuery(giftOpts.list()).data;
  const reads = [webhooks, pads, scares];
  // The letter before each id keeps the React keys apart, as the three sources number their rules
  // separately: webhook 3 and pad 3 become w-3 and s-3. Sources without data yet are passed on as
  // undefined.
  const uses: SoundUse[] = [
    ...rulesPlaying(soundId, webhooks.data).map((webhook) => ({
      key: `w-${webhook.id}`,
      icon: TRIGGER_SHAPES[webhook.trigger],
      picture: giftOf(webhook, gifts)?.iconUrl,
      name: titleOf(webhook, gifts),
      effect: t('Still sends, no sound'),
    })),
    ...rulesPlaying(soundId, pads.data).map((pad) => ({
      key: `s-${pad.id}`,
      icon: shapes.music,
      picture: giftOf(pad, gifts)?.iconUrl,
      name: `${t('Soundboard')} · ${triggerWhat(pad, gifts, t)}`,
      effect: t('Plays nothing until you pick another sound'),
    })),
    ...rulesPlaying(soundId, scares.data?.mappings).map((scare) => ({
      key: `j-${scare.id}`,
      icon: shapes.eye,
      picture: giftOf(scare, gifts)?.iconUrl,
      name: `${t('Jumpscare')} · ${triggerWhat(scare, gifts, t)}`,
      effect: t('Shows with no sound'),
    })),
  ];
  // One read is enough to set either flag. isFetching is also true while data already on hand is
  // being refreshed, so the uses can be filled in and still be under check.
  return {
    uses,
    isChecking: reads.some(({ isFetching }) => isFetching),
    isIncomplete: reads.some(({ isError }) => isError),
  };
}

interface Props {
  sound: AudioUpload;
  onRemoved: (id: string) => void;
  onClose: () => void;
}

export function RemoveSound({ sound: { id, originalName: name, sizeBytes }, onRemoved, onClose }: Props) {
  const t = useT();
  const locale = useLocale();
  const deletion = useDeleteAudio();

  // Both outcomes are handled in here. Were the deletion to run after forgetSound or onRemoved, a
  // refused deletion would leave the editor without a sound that still exists.
  async function removeSound(): Promise<void> {
    try {
      await deletion.mutateAsync(id);
      forgetSound(id);
      onRemoved(id);
      notify.success(t('Removed {name}', { name }));
    } catch (error) {
      notifyFailure(error, t("Couldn't remove {name}", { name }));
    }
  }

  return (
    <RemoveSoundDialog
      {...useSoundUses(id)}
      soundId={id}
      words={{
        title: t('Remove {name}?', { name }),
        origin: t('{size} · from your sounds', { size: formatBytes(sizeBytes, locale) }),
        unused: t("Nothing else uses it. It's removed for good."),
        confirm: t('Remove sound'),
      }}
      onConfirm={removeSound}
      onClose={onClose}
    />
  );
}
