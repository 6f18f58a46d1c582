/*
 * Asks before a library sound is deleted and tells what happens to the things that use it. usesOf
 * splits the usage source into soundboard rules, jumpscares and a webhook count, which become the
 * rows of RemoveSoundDialog. Confirming stops a running preview of the sound before the delete is
 * sent.
 */
import { useQuery } from '@tanstack/react-query';
import { giftOpts } from '#launcher/data/mappings.ts';
import { useDeleteAudio } from '#launcher/data/media.ts';
import type { SoundUse } from '#launcher/features/pickers/sounds/remove-sound-dialog.tsx';
import { RemoveSoundDialog } from '#launcher/features/pickers/sounds/remove-sound-dialog.tsx';
import { usesOf } from '#launcher/features/pickers/sounds/sound-uses.ts';
import { sizeText } from '#launcher/features/pickers/sounds/sound-words.ts';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import { previewKeys, usePreview } from '../model/preview.tsx';
import type { GiftMap, Rule } from '../model/rules.ts';
import { isGiftGone } from '../model/rules.ts';
import { useUsageSource } from '../model/usage.ts';
import { dotted, mappingName } from '../model/words.ts';

const MAX_ROWS = 5;

export function DeleteSoundDialog({
  sound,
  giftMap,
  onClose,
}: {
  sound: AudioUpload;
  giftMap: GiftMap;
  onClose: () => void;
}) {
  const t = useT();
  const player = usePreview();
  const remove = useDeleteAudio();
  const rules = useUsageSource();
  const { soundboard, jumpscares, webhooks } = usesOf(sound.id, rules.source);

  // Rules of other platforms name gifts that the page's catalogue lacks.
  const isForeign = (rule: Rule) => isGiftGone(rule, giftMap);
  // The full gift list is queried only when a rule that uses the sound names a gift missing from
  // `giftMap`. Until it arrives, nameOf falls back to the plain word for a gift.
  const allGifts = useQuery({
    ...giftOpts.list(),
    enabled: [...soundboard, ...jumpscares].some(isForeign),
  }).data;
  function nameOf(rule: Rule): string {
    if (!isForeign(rule)) return mappingName(rule, giftMap);
    return allGifts ? mappingName(rule, new Map(allGifts.map((gift) => [gift.id, gift]))) : t('Gift');
  }

  // A jumpscare with a picture survives the loss of its sound, while one without has nothing left
  // to play or show. So only the latter sets `warns`.
  const uses: SoundUse[] = [
    ...soundboard.map(
      (rule): SoundUse => ({
        key: rule.id,
        icon: shapes.equalizer,
        name: nameOf(rule),
        effect: t('Its soundboard key plays nothing'),
      }),
    ),
    ...jumpscares.map(
      (rule): SoundUse => ({
        key: rule.id,
        icon: shapes.ghost,
        picture: rule.mediaUrl,
        name: nameOf(rule),
        effect: rule.mediaUrl ? t('Keeps its picture, no sound') : t('Sound only, so it shows nothing'),
        warns: !rule.mediaUrl,
      }),
    ),
  ];
  // Webhooks come as a bare number, not as rules, so they share a single row with a fixed key and
  // carry their count.
  if (webhooks > 0) {
    const effect = tCount(webhooks, '{count} webhook plays no sound', '{count} webhooks play no sound');
    uses.push({ key: 'webhooks', icon: shapes.webhook, name: t('Webhooks'), effect, count: webhooks });
  }

  async function confirm(): Promise<void> {
    // The sound may be playing under its library key or its picker key, so both are compared with
    // the one key that is playing. A failed delete rejects this promise too, which lets the dialog
    // that awaits it notice.
    const keys = [previewKeys.library(sound.id), previewKeys.picker(sound.id)];
    if (keys.some((key) => key === player.playing)) player.stop();
    await remove.mutateAsync(sound.id);
  }

  return (
    <RemoveSoundDialog
      soundId={sound.id}
      words={{
        title: t('Delete {name}?', { name: sound.originalName }),
        origin: dotted(sizeText(sound.sizeBytes, t), t('from Your sounds')),
        unused: t("Nothing uses it. This can't be undone."),
        confirm: t('Delete sound'),
      }}
      uses={uses}
      isChecking={rules.isChecking}
      isIncomplete={rules.isIncomplete}
      maxRows={MAX_ROWS}
      onConfirm={confirm}
      onClose={onClose}
    />
  );
}
