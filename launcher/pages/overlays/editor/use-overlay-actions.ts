/*
 * Holds what the editor does with a whole overlay: copying its link, renewing it, duplicating and
 * deleting. Each hook wraps calls of the data layer and tells the outcome in toasts. The functions
 * written here catch a failed request themselves, so their promises resolve either way and don't
 * tell the caller how it went.
 */
import { useState } from 'react';
import { copyText } from '#launcher/data/copy-text.ts';
import {
  useDeleteStreamOverlay,
  useDuplicateStreamOverlay,
  useGetStreamOverlayUrl,
  useRegenerateStreamOverlayUrl,
} from '#launcher/data/stream-overlay-writes.ts';
import { useCopyLink } from '#launcher/features/stream-link/use-copy-link.ts';
import { focusedElement, isTextField } from '#launcher/kit/layers/focus.ts';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';

/** A question that is left and asked again has one answer. */
const LINK_TOAST = 'overlay-link';
const DELETE_TOAST = 'overlay-delete';

export function useOverlayLink(id: string) {
  const t = useT();
  const getUrl = useGetStreamOverlayUrl();
  const regenerate = useRegenerateStreamOverlayUrl();
  const link = useCopyLink({
    area: 'overlays',
    getLink: () => getUrl(id),
    onFailure: () =>
      notify.error(t("Couldn't copy the link"), { description: t('Check your connection and try again.') }),
    onCopiedQuietly: () =>
      notify.success(t('Copied'), { description: t('Paste the link into OBS or TikTok LIVE Studio.') }),
  });

  async function renew(): Promise<void> {
    // A failed request becomes null, so that it shares the branch for a missing link.
    const url = await regenerate(id).catch(() => null);
    if (!url) {
      notify.error(t("Couldn't make a new link"), { id: LINK_TOAST, description: t('Please try again.') });
    } else if (await copyText(url)) {
      notify.success(t('New link ready'), {
        id: LINK_TOAST,
        description: t("It's copied. Paste it into your streaming app."),
      });
    } else {
      // The link has been renewed by now, so a failed copy mustn't read as a failed renewal: one
      // toast tells of each.
      notify.success(t('New link ready'));
      notify.error(t("Couldn't copy the link"));
    }
  }

  return { ...link, renew };
}

/** `flush` sends the edits that still wait, so that the copy has them. */
export function useDuplicate(id: string, flush: () => Promise<unknown>, onSelect: (id: string) => void) {
  const t = useT();
  const { mutateAsync } = useDuplicateStreamOverlay();
  const [isDuplicating, setDuplicating] = useState(false);
  // A function, so that it can be asked after the waiting; a value from this render couldn't tell
  // that the component has gone since.
  const isSelected = useIsMounted();

  async function duplicate(): Promise<void> {
    // Set before the flush, so that the time spent on storing waiting edits counts as duplicating
    // too.
    setDuplicating(true);
    try {
      await flush();
      const copy = await mutateAsync({ id });
      // The request takes time, in which the user may have left or begun to type. The copy is then
      // made all the same, but it isn't opened, so the focus isn't pulled out of a text field.
      if (isSelected() && !isTextField(focusedElement())) onSelect(copy.id);
    } catch {
      notify.error(t("Couldn't duplicate the overlay"), {
        description: t('You may have the most overlays you can make.'),
      });
    }
    // Reached after a failure too, as the `catch` doesn't throw again; otherwise `isDuplicating`
    // would stay true.
    setDuplicating(false);
  }

  return { duplicate, isDuplicating };
}

export function useDelete(id: string) {
  const t = useT();
  const { mutateAsync } = useDeleteStreamOverlay();
  return async (): Promise<void> => {
    await mutateAsync(id).catch(() =>
      notify.error(t("Couldn't delete the overlay"), {
        id: DELETE_TOAST,
        description: t('Please try again.'),
      }),
    );
  };
}
