/*
 * Draws the reply box of a ticket: the text area, a line for uploads, a note about what went
 * wrong, and the bar with the image and send buttons. It keeps no state; everything comes from
 * useReply as props, and typing and clicks go back through the handlers among them. A note arrives
 * as a kind with an optional detail, is turned into words here, and may offer a button that runs
 * one of those same handlers.
 */
import { Button } from '#launcher/kit/button.tsx';
import type { SupIconName } from '#launcher/kit/icons/support-icons.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { Keys } from '#launcher/kit/keys.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { Spinner } from '#launcher/kit/spinner.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { BODY_MAX, IMAGES_PER_TICKET } from '../model/tickets.ts';
import styles from './composer.module.css';
import type { ComposerNote, useReply } from './use-reply.ts';

/**
 * Taken from the hook's return value, so whatever useReply returns can be spread onto the
 * component, and a change there shows up here as a type error.
 */
type Props = ReturnType<typeof useReply>;

interface NoteWords {
  icon: SupIconName;
  title: string;
  text: string;
  /**
   * Names a handler instead of holding one. noteWords can thus stay a plain function of note and
   * language, and the component looks the handler up in its props when it draws the button.
   */
  action?: [label: string, run: 'onSend' | 'onAttach' | 'onSendAsNew'];
}

/**
 * There is no default case. Under strict null checks, a new kind of note without words then fails
 * to compile, because the function could end without a result.
 */
function noteWords({ kind, detail }: ComposerNote, t: Translate): NoteWords {
  switch (kind) {
    // The detail, when there is one, replaces the general advice about the connection, as it does
    // for a failed upload.
    case 'send-failed':
      return {
        icon: 'info',
        title: t("Couldn't send."),
        text: detail ?? t('Check your connection. Your reply is still here.'),
        action: [t('Try again'), 'onSend'],
      };
    case 'too-large':
      return {
        icon: 'image',
        title: t('That image is over 5 MB.'),
        text: t('Images can be up to 5 MB.'),
        action: [t('Choose another'), 'onAttach'],
      };
    case 'bad-type':
      return {
        icon: 'image',
        title: t("That file can't be sent."),
        text: t('Images can be PNG, JPG, GIF or WebP.'),
        action: [t('Choose another'), 'onAttach'],
      };
    // Both numbers are the limit itself, as the note speaks of an allowance that is used up. It
    // has no button, since choosing another image wouldn't help.
    case 'images-used':
      return {
        icon: 'info',
        title: t('{count} of {max} images used.', { count: IMAGES_PER_TICKET, max: IMAGES_PER_TICKET }),
        text: t('Describe the rest in words, or message the team in a new ticket.'),
      };
    // Sending again to a closed ticket is no remedy, so the button runs onSendAsNew instead of
    // onSend.
    case 'closed':
      return {
        icon: 'lock',
        title: t('The team closed this ticket.'),
        text: t('Your text is still here.'),
        action: [t('Send as a new message'), 'onSendAsNew'],
      };
    case 'upload-failed':
      return {
        icon: 'image',
        title: t("Couldn't add the image."),
        text: detail ?? t('Check your connection and try again.'),
        action: [t('Try again'), 'onAttach'],
      };
    // Offers no retry button, because the remedy is to wait.
    case 'rate-limited':
      return {
        icon: 'clock',
        title: t('Too many images at once.'),
        text: t('Wait a few minutes, then add it again.'),
      };
  }
}

export function Composer(props: Props) {
  const {
    text,
    note,
    imagesLeft,
    isLocked,
    isSending,
    isUploading,
    canSend,
    canAttach,
    onChange,
    onSend,
    onAttach,
  } = props;
  const t = useT();
  // Stays null without a note. The paragraph is keyed by the note's kind, so another kind mounts a
  // new element, while a new detail of the same kind updates the one that is there.
  const words = note && noteWords(note, t);
  // A used-up image allowance is information, not a failure. It is announced politely as a status
  // and leaves the box without the error look; the other kinds are alerts.
  const isAlert = note !== null && note.kind !== 'images-used';

  // The error look wins over the filled one. Text of nothing but spaces trims to an empty string
  // and doesn't count as filled.
  return (
    <div className={styles.composer} data-look={isAlert ? 'error' : text.trim() && 'filled'}>
      <textarea
        aria-label={t('Your reply')}
        dir="auto"
        placeholder={t('Write a reply…')}
        maxLength={BODY_MAX}
        readOnly={isLocked}
        value={text}
        onChange={({ target }) => onChange(target.value)}
        onKeyDown={(event) => {
          // Plain Enter sends and Shift+Enter makes a new line. While an input method is
          // composing, as for Japanese, Enter confirms the suggested word and must not send a
          // half-written reply.
          if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
          // Without this, the browser would also put a line break into the text being sent.
          event.preventDefault();
          onSend();
        }}
      />
      {isUploading && (
        <p className={styles.note} role="status">
          <Spinner />
          {t('Uploading image…')}
        </p>
      )}
      {words && (
        <p key={note.kind} className={styles.note} role={isAlert ? 'alert' : 'status'}>
          <SupIcon name={words.icon} />
          <span>
            <b>{words.title}</b> {words.text}
          </span>
          {words.action && (
            <Button look="link" size="small" onClick={props[words.action[1]]}>
              {words.action[0]}
            </Button>
          )}
        </p>
      )}
      <div className={styles.bar}>
        <Button
          look="ghost"
          size="small"
          aria-label={t('Add screenshot')}
          title={t('Add screenshot (PNG, JPG, GIF, WebP — up to 5 MB · {count} left)', { count: imagesLeft })}
          icon={<SupIcon name="image" />}
          disabled={!canAttach}
          onClick={onAttach}
        >
          <span>{t('Add screenshot')}</span>
        </Button>
        {!isLocked && (
          <small className="ellipsis">
            {imagesLeft > 0 ? t('{count} left · up to 5 MB', { count: imagesLeft }) : t('0 left')}
          </small>
        )}
        <small className={styles.keys}>
          {rich(t('{enter} to send · {shift}+{enter} new line'), {
            enter: <Keys keys={['Enter']} />,
            shift: <Keys keys={['Shift']} />,
          })}
        </small>
        <Button
          look="primary"
          size="small"
          icon={<SupIcon name="send" />}
          busy={isSending}
          disabled={!canSend}
          onClick={onSend}
        >
          {isSending ? t('Sending…') : t('Send')}
        </Button>
      </div>
    </div>
  );
}
