import { useState } from 'react';
import { accountForgotten } from '#launcher/data/sign-in.ts';
import { observable, useObservable } from '#launcher/kit/observable.ts';
import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { errorText } from '#shared/result.ts';

/** Shared by all pages, so that a change of page doesn't free the button of an add under way. */
const addingIds = observable<ReadonlySet<string>>(new Set());
accountForgotten.on(() => addingIds.set(new Set()));

/**
 * Adds games to the library, each at most once at a time. A failure shows as a toast, or "inline": the page shows
 * `errors`, where it stays until that game's next attempt.
 */
export function useAddFlow(onAddGame: (game: CatalogGame) => Promise<unknown>, failures: 'inline' | 'toast') {
  const [errors, setErrors] = useState<ReadonlyMap<string, string>>(new Map());
  const isMounted = useIsMounted();

  const add = useStableCallback(async (game: CatalogGame): Promise<void> => {
    const { id, name } = game;
    if (addingIds.get().has(id)) return;
    addingIds.set(new Set(addingIds.get()).add(id));
    setErrors((before) => new Map([...before].filter(([other]) => other !== id)));
    try {
      await onAddGame(game);
    } catch (error) {
      const message = errorText(error, t('Failed to add game'));
      if (failures === 'inline' && isMounted()) setErrors((before) => new Map(before).set(id, message));
      else notify.error(t("Couldn't add {name}", { name }), { description: message });
    } finally {
      addingIds.set(new Set([...addingIds.get()].filter((other) => other !== id)));
    }
  });

  return { adding: useObservable(addingIds), errors, add };
}
