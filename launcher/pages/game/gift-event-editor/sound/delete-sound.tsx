/*
 * Asks before a sound is deleted and shows which rules play it. `useRuleUses` reads three kinds of
 * rules, lets `usesOf` pick those with this sound, and hands the dialog one row per kind along
 * with two flags about the state of the reads. Confirming waits for the deletion and only then
 * tells the parent through `onDeleted`.
 */
import { useQuery } from '@tanstack/react-query';
import { useDeleteAudio } from '#launcher/data/media.ts';
import { jumpscareOpts, soundboardOpts } from '#launcher/data/sounds.ts';
import { useWebhookMappings } from '#launcher/data/webhooks.ts';
import type { SoundUse } from '#launcher/features/pickers/sounds/remove-sound-dialog.tsx';
import { RemoveSoundDialog } from '#launcher/features/pickers/sounds/remove-sound-dialog.tsx';
import { usesOf } from '#launcher/features/pickers/sounds/sound-uses.ts';
import { sizeText } from '#launcher/features/pickers/sounds/sound-words.ts';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';

/** The rules that play a sound, on every platform: one row for each kind. */
function useRuleUses(soundId: string) {
  const t = useT();
  const pads = useQuery(soundboardOpts.mappings);
  const scares = useQuery(jumpscareOpts.mappings);
  const hooks = useWebhookMappings();
  // The data is undefined until a read has answered, so an empty result alone doesn't prove that
  // the sound is unused. That is why the flags below travel with the rows.
  const { soundboard, jumpscares, webhooks } = usesOf(soundId, {
    soundboard: pads.data,
    jumpscares: scares.data?.mappings,
    webhooks: hooks.data,
  });

  // `soundboard` and `jumpscares` are lists, while `webhooks` is already a number.
  const rows: (SoundUse & { count: number })[] = [
    {
      key: 'soundboard',
      icon: shapes.equalizer,
      name: t('Soundboard'),
      effect: tCount(soundboard.length, '{count} key plays nothing', '{count} keys play nothing'),
      count: soundboard.length,
    },
    {
      key: 'jumpscares',
      icon: shapes.ghost,
      name: t('Jumpscares'),
      effect: tCount(
        jumpscares.length,
        '{count} jumpscare plays no sound',
        '{count} jumpscares play no sound',
      ),
      count: jumpscares.length,
    },
    {
      key: 'webhooks',
      icon: shapes.webhook,
      name: t('Webhooks'),
      effect: tCount(webhooks, '{count} webhook plays no sound', '{count} webhooks play no sound'),
      count: webhooks,
    },
  ];
  // `isFetching` is also true while cached data is refreshed, so `isChecking` covers more than the
  // first load. One failed read is enough for `isIncomplete`.
  const reads = [pads, scares, hooks];
  return {
    uses: rows.filter(({ count }) => count > 0),
    isChecking: reads.some(({ isFetching }) => isFetching),
    isIncomplete: reads.some(({ isError }) => isError),
  };
}

interface Props {
  sound: AudioUpload;
  onDeleted: (soundId: string) => void;
  onClose: () => void;
}

/**
 * `useRuleUses` is called inside the JSX below. That keeps to the rules of hooks because no return
 * or condition comes before it.
 */
export function DeleteSound({ sound: { id, originalName: name, sizeBytes }, onDeleted, onClose }: Props) {
  const t = useT();
  const deletion = useDeleteAudio();

  // `mutateAsync` rejects when the deletion fails. `onDeleted` is then skipped, and the rejection
  // reaches the dialog through the promise that `onConfirm` returns.
  async function deleteSound(): Promise<void> {
    await deletion.mutateAsync(id);
    onDeleted(id);
  }
  return (
    <RemoveSoundDialog
      {...useRuleUses(id)}
      soundId={id}
      words={{
        title: t('Delete {name}?', { name }),
        origin: t('{size} · from your sounds', { size: sizeText(sizeBytes, t) }),
        unused: t("Nothing uses it. This can't be undone."),
        confirm: t('Delete sound'),
      }}
      onConfirm={deleteSound}
      onClose={onClose}
    />
  );
}
