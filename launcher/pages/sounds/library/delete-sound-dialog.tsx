import { useQuery } from '@tanstack/react-query';
import { giftOpts } from '#launcher/data/mappings.ts';
import { useDeleteAudio } from '#launcher/data/media.ts';
import { useStreamSoundUses } from '#launcher/data/stream-sound-uses.ts';
import { usesOf } from '#launcher/features/pickers/sounds/sound-uses.ts';
import { sizeText } from '#launcher/features/pickers/sounds/sound-words.ts';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { SkeletonLines } from '#launcher/kit/skeleton.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';
import { previewKeys, usePreview } from '../model/preview.tsx';
import type { GiftMap, Rule } from '../model/rules.ts';
import { isGiftGone } from '../model/rules.ts';
import { useUsageSource } from '../model/usage.ts';
import { dotted, mappingName } from '../model/words.ts';
import type { SIconName } from '../parts.tsx';
import { Emblem, Note, SIcon } from '../parts.tsx';
import styles from './library.module.css';

const MAX_ROWS = 5;

interface Use {
  key: string;
  icon: SIconName;
  picture?: string | null;
  name: string;
  effect: string;
  warns?: boolean;
  /** How many rules the row stands for; one unless given. */
  count?: number;
}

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
  const onStream = useStreamSoundUses(sound.id);
  const isChecking = rules.isChecking || onStream.isChecking;
  const isIncomplete = rules.isIncomplete || onStream.isIncomplete;
  const { soundboard, jumpscares, games, webhooks } = usesOf(sound.id, rules.source);

  // Rules of other platforms name gifts that the page's catalogue lacks.
  const isForeign = (rule: Rule) => isGiftGone(rule, giftMap);
  const allGifts = useQuery({
    ...giftOpts.list(),
    enabled: [...soundboard, ...jumpscares].some(isForeign),
  }).data;
  function nameOf(rule: Rule): string {
    if (!isForeign(rule)) return mappingName(rule, giftMap);
    return allGifts ? mappingName(rule, new Map(allGifts.map((gift) => [gift.id, gift]))) : t('Gift');
  }

  const uses: Use[] = [
    ...soundboard.map(
      (rule): Use => ({
        key: rule.id,
        icon: 'eq',
        name: nameOf(rule),
        effect: t('Its soundboard key plays nothing'),
      }),
    ),
    ...jumpscares.map(
      (rule): Use => ({
        key: rule.id,
        icon: 'ghost',
        picture: rule.mediaUrl,
        name: nameOf(rule),
        effect: rule.mediaUrl ? t('Keeps its picture, no sound') : t('Sound only, so it shows nothing'),
        warns: !rule.mediaUrl,
      }),
    ),
    ...games.map(
      ({ gameId, name, count }): Use => ({
        key: gameId,
        icon: 'gift',
        name,
        effect: tCount(count, '{count} gift event plays no sound', '{count} gift events play no sound'),
        count,
      }),
    ),
  ];
  if (webhooks > 0) {
    const effect = tCount(webhooks, '{count} webhook plays no sound', '{count} webhooks play no sound');
    uses.push({ key: 'webhooks', icon: 'arrow', name: t('Webhooks'), effect, count: webhooks });
  }
  for (const { kind, count } of onStream.prizes) {
    const effect = tCount(count, '{count} entry plays no sound', '{count} entries play no sound');
    uses.push({ key: kind, icon: 'gift', name: t(KIND_NAMES[kind]), effect, count });
  }
  for (const { id, name } of onStream.overlays)
    uses.push({ key: id, icon: 'monitor', name, effect: t('The overlay plays no sound') });

  async function confirm(): Promise<void> {
    const keys = [previewKeys.library(sound.id), previewKeys.picker(sound.id)];
    if (keys.some((key) => key === player.playing)) player.stop();
    await remove.mutateAsync(sound.id);
    onClose();
  }

  return (
    <QgConfirm
      title={t('Delete {name}?', { name: sound.originalName })}
      confirmLabel={t('Delete sound')}
      confirmIcon={<SIcon name="trash" />}
      confirmDisabled={isChecking}
      onConfirm={confirm}
      onCancel={onClose}
    >
      <div className={styles.uses} aria-live="polite" aria-busy={isChecking}>
        <small>{dotted(sizeText(sound.sizeBytes, t), t('from Your sounds'))}</small>
        {uses.length > 0 && <UseList uses={uses} />}
        {isChecking ? (
          <SkeletonLines lines={1} />
        ) : isIncomplete ? (
          <Note tone="warn">{t("Couldn't check everything that may use it.")}</Note>
        ) : (
          uses.length === 0 && <p>{t("Nothing uses it. This can't be undone.")}</p>
        )}
      </div>
    </QgConfirm>
  );
}

function UseList({ uses }: { uses: Use[] }) {
  const t = useT();
  const total = uses.reduce((sum, { count = 1 }) => sum + count, 0);
  const shown = uses.length > MAX_ROWS ? uses.slice(0, MAX_ROWS - 1) : uses;
  return (
    <>
      <p>
        {tCount(
          total,
          "{count} thing uses it. Here's what happens to it:",
          "{count} things use it. Here's what happens to each:",
        )}
      </p>
      <ul>
        {shown.map(({ key, icon, picture, name, effect, warns }) => (
          <li key={key}>
            <Emblem icon={icon} src={picture} />
            <b className="ellipsis" title={name}>
              {name}
            </b>
            <small data-warns={warns || undefined}>{effect}</small>
          </li>
        ))}
      </ul>
      {shown !== uses && <small>{t('and {count} more', { count: uses.length - shown.length })}</small>}
    </>
  );
}
