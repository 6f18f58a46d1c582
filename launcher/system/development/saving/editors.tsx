/*
 * Edits the account's webhooks through two ways of saving: a debounced-looking text draft held by
 * `useAutosave`, and switches whose writes go through a queue. Both send partial changes with
 * `webhookWrites.update` and show their progress in a `SaveStatus`. A button unmounts and remounts
 * both editors, while the queue of the switches lives outside the components.
 */
import { useState } from 'react';
import { useAutosave } from '#launcher/data/saving/autosave.ts';
import { createSaveQueue, useSaveQueue } from '#launcher/data/saving/save-queue.ts';
import { webhookWrites } from '#launcher/data/webhook-writes.ts';
import { useWebhookMappings } from '#launcher/data/webhooks.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Card, Row } from '#launcher/kit/card.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { SaveStatus } from '#launcher/kit/save-status.tsx';
import type { WebhookMapping } from '#shared/rules/effects.ts';

/**
 * Created once for the module, so a queue with unfinished writes outlives `Switches` and is the
 * same one when the page is opened again.
 */
const switchSaves = createSaveQueue();

/**
 * The key holds the webhook's id, which keeps the draft of one webhook apart from another's. The
 * draft keeps the spaces as typed, and only the name that is sent is trimmed.
 */
function NameEditor({ webhook: { id, name } }: { webhook: WebhookMapping }) {
  const { draft, setDraft, status, error, flush } = useAutosave(['kit', id], name ?? '', (typed) =>
    webhookWrites.update({ id, name: typed.trim() }),
  );
  return (
    <Card title="Autosave" action={<SaveStatus status={status} hint={error} onRetry={flush} />}>
      <Field label="Name of the first webhook">
        <TextInput value={draft} onChange={setDraft} />
      </Field>
    </Card>
  );
}

/**
 * Each write is queued under its webhook's id. The switch position comes from the list itself,
 * with no local copy.
 */
function Switches({ webhooks }: { webhooks: WebhookMapping[] }) {
  const { status, run, retry } = useSaveQueue(switchSaves);
  const chip = <SaveStatus look="chip" status={status} words={{ saved: 'Saved' }} onRetry={retry} />;
  return (
    <Card title="Save queue" action={chip}>
      {webhooks.map(({ id, name, url, enabled }) => (
        <Row key={id} title={name ?? url}>
          <Toggle
            label={`Send ${name ?? url}`}
            on={enabled}
            onChange={(on) => void run(id, () => webhookWrites.update({ id, enabled: on }))}
          />
        </Row>
      ))}
    </Card>
  );
}

/** Two editors that save by themselves, on a page that can be left in mid-save. */
export function SavingEditors() {
  const { data: webhooks = [] } = useWebhookMappings();
  const [isOpen, setOpen] = useState(true);
  const [first] = webhooks;
  if (!first) return <Card title="Saving">Log in with an account that has a webhook.</Card>;
  return (
    <>
      <Button onClick={() => setOpen(!isOpen)}>{isOpen ? 'Leave the page' : 'Come back'}</Button>
      {isOpen && <NameEditor webhook={first} />}
      {isOpen && <Switches webhooks={webhooks} />}
    </>
  );
}
