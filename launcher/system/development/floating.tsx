/*
 * Offers one button for each floating surface of the kit and a second row of buttons that raise
 * toasts. A single state value names the surface that is open, so two of them can't show at once.
 * Each surface gets the same close callback, which sets that value back to null and unmounts it.
 * Toasts bypass this state and go straight to the notifier.
 */
import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { QuietConfirm, QuietDone } from '#launcher/kit/sheet/confirm.tsx';
import { Modal } from '#launcher/kit/sheet/modal.tsx';
import {
  QueueStatus,
  QuietSheet,
  SheetBadge,
  SheetBody,
  SheetFooter,
  SheetHeader,
} from '#launcher/kit/sheet/sheet.tsx';
import { notify } from '#launcher/kit/toast/notify.ts';
import styles from './showcase.module.css';

/**
 * A new kind needs an entry in the button list and a branch in the render. The type checks
 * neither: without the entry there is no button, and without the branch the button opens nothing.
 */
type Kind = 'sheet' | 'welcome' | 'saving' | 'done' | 'question' | 'modal';

/**
 * The order here is the order of the buttons, and the kind doubles as the React key.
 */
const NAMES: [Kind, string][] = [
  ['sheet', 'Large sheet'],
  ['welcome', 'Welcome sheet'],
  ['saving', 'Confirm that fails'],
  ['done', 'Done'],
  ['question', 'Small dialog'],
  ['modal', 'Modal'],
];

export function FloatingSamples() {
  // Null means that nothing floats. Opening another kind replaces the current one instead of
  // stacking on it.
  const [open, setOpen] = useState<Kind | null>(null);
  const close = () => setOpen(null);
  // The surfaces are mounted conditionally rather than hidden, so whatever state they hold is
  // dropped on close and starts afresh on the next opening. In the small dialog all three ways
  // out, including Save and leave, run the same close.
  return (
    <Card title="What floats">
      <div className={styles.wrap}>
        {NAMES.map(([kind, name]) => (
          <Button key={kind} size="small" onClick={() => setOpen(kind)}>
            {name}
          </Button>
        ))}
      </div>
      <div className={styles.wrap}>
        <Button
          look="quiet"
          size="small"
          onClick={() => notify.success('Gift event saved', { description: 'It is live right away.' })}
        >
          Success
        </Button>
        <Button
          look="quiet"
          size="small"
          onClick={() =>
            notify.error('Couldn’t reach the game', {
              description: 'Start the game, then try again.',
              action: { label: 'Try again', onClick: () => {} },
            })
          }
        >
          Error
        </Button>
        <Button look="quiet" size="small" onClick={() => notify.warning('The mod is older than the game')}>
          Warning
        </Button>
        <Button look="quiet" size="small" onClick={() => notify.info('Skyward Isles gets the gifts now')}>
          Info
        </Button>
      </div>
      {open === 'sheet' && <LongSheet onClose={close} />}
      {open === 'welcome' && <WelcomeSheet onClose={close} />}
      {open === 'saving' && <FailingConfirm onClose={close} />}
      {open === 'done' && (
        <QuietDone title="Your world is backed up" onDone={close}>
          You find it in your documents.
        </QuietDone>
      )}
      {open === 'question' && (
        <QgConfirm
          title="Leave without saving?"
          confirmLabel="Discard"
          onConfirm={close}
          onClose={close}
          primary={{ label: 'Save and leave', onClick: close }}
        >
          You changed two gift events.
        </QgConfirm>
      )}
      {open === 'modal' && (
        <Modal title="About this sound" onClose={close}>
          A bell, two seconds long.
        </Modal>
      )}
    </Card>
  );
}

/**
 * Fills the body with 30 paragraphs so that it has more content than a sheet can be expected to
 * show at once. Escape, the header and the footer button share one callback, so the parent stays
 * the sole owner of whether the sheet is open.
 */
function LongSheet({ onClose }: { onClose: () => void }) {
  // Array.from counts from 0, so the mapping adds 1 and the paragraphs read 1 to 30; the same
  // number is the key.
  return (
    <QuietSheet size="l" onEscape={onClose}>
      <SheetHeader
        lead={<SheetBadge icon="doc" tone="accent" />}
        title="A long read"
        lede="Only the middle scrolls"
        onClose={onClose}
      />
      <SheetBody className={styles.stack}>
        {Array.from({ length: 30 }, (_, line) => line + 1).map((line) => (
          <p key={line}>Paragraph {line}: gifts, likes and chat become effects in the game.</p>
        ))}
      </SheetBody>
      <SheetFooter>
        <Button look="primary" onClick={onClose}>
          Read it all
        </Button>
      </SheetFooter>
    </QuietSheet>
  );
}

/**
 * Shows the header's welcome variant together with a step indicator in the footer. The position
 * and total are passed as numbers and again inside the text, so 2, 4 and "Step 2 of 4" have to be
 * changed together. Saving just closes the sheet.
 */
function WelcomeSheet({ onClose }: { onClose: () => void }) {
  return (
    <QuietSheet size="m" onEscape={onClose}>
      <SheetHeader
        variant="welcome"
        lead={<SheetBadge icon="globe" tone="accent" />}
        title="Where do you stream?"
        lede="Viewers in each country send other gifts. We show you yours."
        onClose={onClose}
      />
      <SheetBody>You can change it later in the settings.</SheetBody>
      <SheetFooter>
        <QueueStatus position={2} total={4} text="Step 2 of 4" />
        <Button look="primary" onClick={onClose}>
          Save country
        </Button>
      </SheetFooter>
    </QuietSheet>
  );
}

/**
 * Walks a confirmation through its failure path: asking, then pending for 1.5 seconds, then
 * failed. Confirming again from failed repeats the last two steps, and there is no state for
 * success.
 */
function FailingConfirm({ onClose }: { onClose: () => void }) {
  // One value instead of two booleans means that pending and error can't both be set. The error
  // prop is false until the state is failed, and returns to false as soon as a retry makes it
  // pending.
  const [state, setState] = useState<'asking' | 'pending' | 'failed'>('asking');
  return (
    <QuietConfirm
      icon="refresh"
      tone="warning"
      title="Reinstall the mod?"
      confirmLabel="Reinstall"
      pendingLabel="Reinstalling…"
      pending={state === 'pending'}
      error={state === 'failed' && 'The game is running. Close it, then try again.'}
      onCancel={onClose}
      onConfirm={() => {
        // Set at once, before the timer, so that the click shows its effect during the wait; the
        // error of an earlier try goes away in the same render.
        setState('pending');
        // The timer stands in for real work and has one outcome, so the error text appears 1500 ms
        // after each confirmation.
        setTimeout(() => setState('failed'), 1500);
      }}
    >
      Your gift events stay as they are.
    </QuietConfirm>
  );
}
