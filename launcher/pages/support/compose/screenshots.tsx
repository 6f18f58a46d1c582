/*
 * Keeps the screenshots of the new ticket's draft and draws them as the form's third step. The
 * hook asks for images, merges them into the shared draft and gives back any that the draft
 * doesn't take; the component shows what the draft holds. Whether a picker is open is shared
 * state, while the note about the last pick belongs to the form that made it.
 */
import { useState } from 'react';
import { currentSignIn } from '#launcher/data/sign-in.ts';
import { forgetTicketImages, pickTicketImages } from '#launcher/data/ticket-thread.ts';
import { drafts } from '#launcher/features/support/drafts.ts';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { useObservable } from '#launcher/kit/observable.ts';
import { Spinner } from '#launcher/kit/spinner.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { PickedTicketImage } from '#shared/support/tickets.ts';
import { IMAGES_PER_TICKET } from '../model/tickets.ts';
import { formatFileSize } from '../model/words.ts';
import { codeOf, pickNote } from './failures.ts';
import { FormStep } from './form-step.tsx';
import { editNewTicket, isPickingScreenshots } from './new-ticket-draft.ts';
import styles from './screenshots.module.css';

/**
 * Reads the store at the moment of the call. After an await, a list kept from the render could be
 * out of date.
 */
const picked = () => drafts.newTicket().images;

/** Picks and removes the draft's screenshots. The main process keeps their paths until they are sent or forgotten. */
export function useScreenshots() {
  const t = useT();
  const isPicking = useObservable(isPickingScreenshots);
  const [note, setNote] = useState('');
  return {
    isPicking,
    note,
    clearNote: () => setNote(''),
    async add() {
      // Remembered so that a picker left open across a change of account can't put its images into
      // the next account's draft.
      const signIn = currentSignIn();
      isPickingScreenshots.set(true);
      setNote('');
      try {
        // Asks for the places still free: were the limit 5 with 3 images picked, this would ask
        // for 2.
        const pick = await pickTicketImages(IMAGES_PER_TICKET - picked().length);
        // The draft is read again because an image can be removed while the picker is open. The
        // cut keeps the merged list within the limit.
        const images = [...picked(), ...pick.images].slice(0, IMAGES_PER_TICKET);
        // The sign-in is compared first, so after a change of account the edit isn't even tried.
        // In that case, and when the draft refuses the edit, the new picks are forgotten.
        if (signIn !== currentSignIn() || !editNewTicket({ images })) forgetTicketImages(pick.images);
        setNote(pickNote(pick, t));
      } catch (error) {
        // Closing the picker is a choice, not a failure, so it leaves no note. A reached limit is
        // passed over in the same way.
        const isQuiet = codeOf(error) === 'CANCELLED' || codeOf(error) === 'LIMIT_REACHED';
        if (!isQuiet) setNote(t("Couldn't open your images. Try again."));
      }
      // Runs after a failed pick too, since the catch above doesn't throw again. Otherwise the add
      // button would stay disabled.
      isPickingScreenshots.set(false);
    },
    remove(image: PickedTicketImage) {
      // Images are told apart by token, so two with the same file name can be removed one at a
      // time.
      editNewTicket({ images: picked().filter(({ token }) => token !== image.token) });
      forgetTicketImages([image]);
      setNote('');
    },
  };
}

/** A file may be named like a picture and be none. */
function Thumbnail({ src }: { src: PickedTicketImage['thumbnail'] }) {
  // Kept per image, as each list item is keyed by its token. One picture that fails to load falls
  // back to the icon without touching the others.
  const [isBroken, setBroken] = useState(false);
  if (!src || isBroken) return <SupIcon name="image" />;
  return <img src={src} alt="" draggable={false} onError={() => setBroken(true)} />;
}

interface Props extends Omit<ReturnType<typeof useScreenshots>, 'clearNote'> {
  images: readonly PickedTicketImage[];
  isSending: boolean;
}

export function Screenshots({ images, isSending, isPicking, note, add, remove }: Props) {
  const t = useT();
  const count = images.length;
  return (
    <FormStep
      number={3}
      label={
        <>
          {t('Add screenshots')} <small>{t('optional')}</small>
        </>
      }
      counter={
        count > 0
          ? t('{count} of {max}', { count, max: IMAGES_PER_TICKET })
          : t('up to {count}', { count: IMAGES_PER_TICKET })
      }
    >
      <ul className={styles.tiles} aria-label={t('Screenshots to send')}>
        {images.map((image) => (
          <li key={image.token}>
            <span className={styles.picture}>
              <Thumbnail src={image.thumbnail} />
            </span>
            <button
              type="button"
              className={styles.remove}
              aria-label={t('Remove {name}', { name: image.fileName })}
              title={t('Remove')}
              disabled={isSending}
              onClick={() => remove(image)}
            >
              <SupIcon name="x" />
            </button>
            <span className="ellipsis" title={image.fileName}>
              {image.fileName}
            </span>
            <small>{formatFileSize(image.fileSize, t)}</small>
          </li>
        ))}
        {count < IMAGES_PER_TICKET && (
          <li>
            <button
              type="button"
              className={styles.add}
              aria-busy={isPicking}
              disabled={isPicking || isSending}
              onClick={add}
            >
              {isPicking ? <Spinner /> : <SupIcon name="plus" />}
              {t('Add image')} <small>{t('up to 5 MB')}</small>
            </button>
          </li>
        )}
        {count <= 1 && (
          <li className={styles.caption}>
            {t("PNG, JPG, GIF or WebP. They're sent straight after your message.")}
          </li>
        )}
      </ul>
      {note && (
        <p role="alert" className={styles.note}>
          <SupIcon name="info" />
          {note}
        </p>
      )}
    </FormStep>
  );
}
