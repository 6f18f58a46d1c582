/*
 * Lays out a filled-in gift event form inside a plain section, using the sheet's header, body and
 * footer without the floating sheet around them. Each control is driven by its own state in this
 * component, and its change handler is that state's setter. Three values reach beyond their own
 * control: the amount appears in the header, the name's length decides the error, and the sound
 * switch enables the volume. The close handler is empty and the footer buttons have none, so the
 * form stays on the page.
 */
import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { NumberInput, Stepper } from '#launcher/kit/fields/number-input.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { SheetBadge, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import styles from './showcase.module.css';

/**
 * Built once at module level, so the options array and its icon elements stay the same across
 * renders. The last entry is disabled, which puts an option that can't be picked in the list.
 */
const GIFTS = [
  { value: 'rose', label: 'Rose', detail: '1 coin' },
  { value: 'wave', label: 'Wave', detail: '10 coins' },
  { value: 'fern', label: 'Fern', detail: '199 coins' },
  { value: 'comet', label: 'Comet', detail: '1,000 coins' },
  { value: 'gone', label: 'Lantern (not offered here)', disabled: true },
].map((gift) => ({ ...gift, icon: <QlIcon name="gift" size={18} /> }));

/** The parts of a sheet, laid open on the page. */
export function GiftEventForm() {
  // Drives the segmented control alone; the Gift field below stays whichever trigger is selected.
  const [trigger, setTrigger] = useState<'gift' | 'likes' | 'share' | 'chat'>('gift');
  // Holds an option's value, not its label, so it has to match one of the entries in GIFTS.
  const [gift, setGift] = useState('rose');
  // Starts inside the stepper's range of 1 to 25 and is repeated in the header, so 3 reads as
  // "spawn 3 crates" and follows each step.
  const [amount, setAmount] = useState(3);
  // Counted in milliseconds, with 0 for no wait and 60000, one minute, as the upper bound given to
  // the input.
  const [wait, setWait] = useState(250);
  // Starts with 13 characters, one over the limit of 12, so the field shows its error from the
  // first render. Removing one exclamation mark makes the check false and clears it.
  const [name, setName] = useState('Crate rain!!!');
  // Kept apart from the sound switch: turning the sound off disables the slider but leaves 80 in
  // place, so it is back when the sound is turned on.
  const [volume, setVolume] = useState(80);
  const [sound, setSound] = useState(true);
  return (
    <section className={styles.sheet}>
      <SheetHeader
        lead={<SheetBadge icon="gift" tone="accent" />}
        title="New gift event"
        lede={`When someone sends Rose, spawn ${amount} crates`}
        onClose={() => {}}
      />
      <SheetBody>
        <Segmented
          label="Trigger"
          value={trigger}
          onChange={setTrigger}
          options={[
            { value: 'gift', label: 'Gift' },
            { value: 'likes', label: 'Likes' },
            { value: 'share', label: 'Share' },
            { value: 'chat', label: 'Chat' },
          ]}
        />
        <Field label="Gift">
          <Select options={GIFTS} value={gift} onChange={setGift} />
        </Field>
        <div className={styles.three}>
          <Field label="Amount">
            <Stepper value={amount} min={1} max={25} onChange={setAmount} />
          </Field>
          <Field label="Wait">
            <NumberInput value={wait} min={0} max={60000} suffix="ms" onChange={setWait} />
          </Field>
          <Field label="Name on stream" error={name.length > 12 && 'Use at most 12 letters.'}>
            <TextInput value={name} onChange={setName} />
          </Field>
        </div>
        <Switch
          label="Play a sound"
          detail="Bell, as soon as the gift arrives"
          on={sound}
          onChange={setSound}
        />
        <Range label="Volume" value={volume} onChange={setVolume} disabled={!sound}>
          {volume}%
        </Range>
      </SheetBody>
      <SheetFooter>
        <span style={{ marginRight: 'auto' }}>2 changes</span>
        <Button look="quiet">Discard</Button>
        <Button look="primary">Save gift event</Button>
      </SheetFooter>
    </section>
  );
}
