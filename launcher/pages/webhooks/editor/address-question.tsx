/*
 * Asks where a webhook is sent and by which method, and offers a look at the resulting request.
 * All of it works on the editor's draft: fields read from `draft` and write back through `set`
 * with only what changed. A failed test adds a checklist under the address. The only state kept
 * here is whether the preview dialog is open.
 */
import { useId, useState } from 'react';
import { Question } from '#launcher/features/rules/editor-frame.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { QgDialog } from '#launcher/kit/dialog/dialog.tsx';
import { Rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { WEBHOOK_METHODS } from '#shared/rules/effects.ts';
import { textKey } from '#shared/text-key.ts';
import { WhIcon } from '../icons.tsx';
import type { Target } from '../request/preview.ts';
import type { PreviewMode } from '../request/request-preview.tsx';
import { ModeSwitch, RequestPreview } from '../request/request-preview.tsx';
import styles from './address.module.css';
import { AddressField } from './address-field.tsx';
import { Label } from './parts.tsx';
import type { Editor } from './use-editor.ts';

/**
 * Looked up by method, so a method added to `WEBHOOK_METHODS` needs an entry here. Only `check` is
 * shown through `Rich`, so only there do the asterisks turn into bold text.
 */
const METHOD_WORDS = {
  POST: {
    title: textKey('In the message'),
    detail: textKey('Most tools want this'),
    check: textKey('Does it expect **In the message** (POST)?'),
  },
  GET: {
    title: textKey('In the address'),
    detail: textKey('For simple links'),
    check: textKey('Does it expect **In the address** (GET)?'),
  },
};

interface Props {
  editor: Editor;
  event: string;
  gift: Gift | null;
  platform: LivePlatform;
  hidden: boolean;
}

/**
 * `field` is every prop but the editor, and goes on to `AddressField` as it is.
 */
export function AddressQuestion({ editor, ...field }: Props) {
  const { draft, set, problem, outcome, testing } = editor;
  const t = useT();
  // Radios with the same name exclude each other across a form, so a generated name keeps this
  // group apart from others on the page.
  const group = useId();
  const [isPeeking, setPeeking] = useState(false);
  // Only a problem with the 'url' field is shown at the address. The checklist needs a finished
  // test that failed, so it goes away while another one runs.
  return (
    <Question n={2} title={t('Send it to this address')} sub={t('Paste the address your tool gave you')}>
      <AddressField
        {...field}
        target={draft}
        problem={problem?.field === 'url' ? t(problem.message) : null}
        onChange={(url) => set({ url })}
      />
      {outcome && !outcome.ok && !testing && <Checklist method={draft.method} />}
      <Label title={t('How to send it')} sub={t('Not sure? Keep the first one')} />
      <div role="radiogroup" aria-label={t('How to send it')} className={styles.methods}>
        {WEBHOOK_METHODS.map((method) => (
          <label key={method}>
            <input
              type="radio"
              name={group}
              checked={method === draft.method}
              onChange={() => set({ method })}
            />
            <code>{method}</code>
            <b>{t(METHOD_WORDS[method].title)}</b>
            <small>{t(METHOD_WORDS[method].detail)}</small>
          </label>
        ))}
      </div>
      <Button
        look="link"
        className={styles.peek}
        icon={<WhIcon name="eye" />}
        onClick={() => setPeeking(true)}
      >
        {t('See exactly what your tool gets')} <WhIcon name="arrow" />
      </Button>
      {isPeeking && (
        <PeekDialog
          target={draft}
          gift={field.gift}
          hidden={field.hidden}
          onClose={() => setPeeking(false)}
        />
      )}
    </Question>
  );
}

/**
 * The last question follows the method chosen now, so picking the other radio changes it at once.
 */
function Checklist({ method }: Pick<Target, 'method'>) {
  const t = useT();
  return (
    <div className={styles.checklist}>
      <b>{t("Test didn't work? Check these")}</b>
      <ol>
        <li>
          <Rich text={t('Is your tool **open and listening** at this address?')} />
        </li>
        <li>
          <Rich text={t('Did you copy the **whole address**?')} />
        </li>
        <li>
          <Rich text={t(METHOD_WORDS[method].check)} />
        </li>
      </ol>
    </div>
  );
}

/**
 * What is left after `onClose` is what `RequestPreview` takes besides the mode: target, gift and
 * hidden.
 */
function PeekDialog({
  onClose,
  ...preview
}: Pick<Props, 'gift' | 'hidden'> & { target: Target; onClose: () => void }) {
  const t = useT();
  // The dialog is mounted only while open, so it starts in 'live' mode each time.
  const [mode, setMode] = useState<PreviewMode>('live');
  return (
    <QgDialog
      title={t('What your tool gets')}
      className={styles.dialog}
      onClose={onClose}
      footer={<Button onClick={onClose}>{t('Close')}</Button>}
    >
      <div className={styles.stack}>
        <ModeSwitch mode={mode} onChange={setMode} />
        <RequestPreview {...preview} mode={mode} />
      </div>
    </QgDialog>
  );
}
