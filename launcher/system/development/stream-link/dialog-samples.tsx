import { useState } from 'react';
import { useCopyStatus } from '#launcher/data/copy-status.ts';
import { CopyLinkButton } from '#launcher/features/stream-link/copy-link-button.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { useDiscardGuard } from '#launcher/kit/dialog/use-discard-guard.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { Keys } from '#launcher/kit/keys.tsx';
import { plain, Rich, slotParams } from '#launcher/kit/rich-text.tsx';
import { QuietSheet, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { realClock, wait } from '#shared/clock.ts';
import styles from '../showcase.module.css';

function Editor({ onClose }: { onClose: () => void }) {
  const [name, setName] = useState('');
  const [isDeleting, setDeleting] = useState(false);
  const { discardThen, dialog } = useDiscardGuard(name !== '', {
    body: "Your changes aren't saved yet.",
    cancelLabel: 'Keep editing',
  });
  const close = () => discardThen(onClose);
  const next = () =>
    discardThen(() => setName(''), { title: 'Save changes before moving on?', onSave: () => setName('') });
  return (
    <QuietSheet size="m" onEscape={close} onBackdrop={close}>
      <SheetHeader title="Edit webhook" onClose={close} />
      <SheetBody>
        <Field label="Name" hint="Type something, then press Escape or beside the sheet.">
          <TextInput value={name} onChange={setName} />
        </Field>
      </SheetBody>
      <SheetFooter>
        <Button look="danger" onClick={() => setDeleting(true)}>
          Delete webhook
        </Button>
        <Button onClick={next}>Next</Button>
      </SheetFooter>
      {dialog}
      {isDeleting && (
        <QgConfirm
          title="Delete this webhook?"
          confirmLabel="Delete"
          confirmIcon={<PopIcon name="trash" />}
          onConfirm={() => wait(realClock, 1500)}
          onClose={() => setDeleting(false)}
          onDone={onClose}
        >
          This can't be undone.
        </QgConfirm>
      )}
    </QuietSheet>
  );
}

export function DialogSamples() {
  const [isOpen, setOpen] = useState(false);
  const { status, copy } = useCopyStatus(1500);
  const nodes = { key: <Keys keys={['Ctrl', 'K']} /> };
  return (
    <Card title="Questions and texts">
      <div className={styles.stack}>
        <div className={styles.wrap}>
          <Button onClick={() => setOpen(true)}>Open an editor</Button>
          <CopyLinkButton status={status} onClick={() => void copy('localhost:25565')}>
            Copy address
          </CopyLinkButton>
        </div>
        <Rich
          text={`Press ${slotParams(nodes).key} to greet **${plain('**Pixel** Panda')}**.`}
          nodes={nodes}
        />
      </div>
      {isOpen && <Editor onClose={() => setOpen(false)} />}
    </Card>
  );
}
