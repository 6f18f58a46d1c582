/*
 * Asks before a rule is deleted, then removes it, stops its preview and tells the caller.
 */
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import { previewKeys, usePreview } from '../model/preview.tsx';
import type { GiftMap, Rule } from '../model/rules.ts';
import { mappingName } from '../model/words.ts';
import { SIcon } from '../parts.tsx';

interface Props {
  rule: Rule;
  giftMap: GiftMap;
  remove: (id: string) => Promise<unknown>;
  onDeleted: () => void;
  onClose: () => void;
  children: string;
}

export function ConfirmDelete({ rule, giftMap, remove, onDeleted, onClose, children }: Props) {
  const t = useT();
  const player = usePreview();
  // Called after an await, when the player of the clicked render may be out of date. Another
  // rule's preview is left playing.
  const stopPreview = useStableCallback(() => {
    if (player.playing === previewKeys.rule(rule.id)) player.stop();
  });
  return (
    <QgConfirm
      title={t('Delete {name}?', { name: mappingName(rule, giftMap) })}
      confirmLabel={t('Delete')}
      confirmIcon={<SIcon name="trash" />}
      onConfirm={async () => {
        // If the removal fails, the preview plays on and onDeleted is not called.
        await remove(rule.id);
        stopPreview();
        onDeleted();
      }}
      onClose={onClose}
    >
      {children}
    </QgConfirm>
  );
}
