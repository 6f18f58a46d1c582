/*
 * Sample cards for the basic controls: buttons in their looks and sizes, controls for choosing,
 * and a login form. The buttons are static, while the other two cards keep each value in local
 * state so that the controls respond to input. No value leaves its card, and nothing is sent
 * anywhere. The strings are plain English written in place, not passed through the text hook.
 */
import { useState } from 'react';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { PasswordInput } from '#launcher/kit/fields/password-input.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Checkbox, Switch } from '#launcher/kit/fields/switch.tsx';
import { SearchInput, TextArea, TextInput } from '#launcher/kit/fields/text-input.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { SubmitButton } from '#launcher/kit/submit-button.tsx';
import { Tabs } from '#launcher/kit/tabs.tsx';
import styles from './showcase.module.css';

/**
 * The samples have no click handlers. Disabled and busy are fixed props, so these two buttons stay
 * in that state for viewing. The two icon buttons carry a label because their content is just an
 * icon, which has no text to name them.
 */
export const ButtonSamples = () => (
  <Card title="Buttons">
    <div className={styles.wrap}>
      <Button look="primary">Primary</Button>
      <Button>Secondary</Button>
      <Button look="quiet">Quiet</Button>
      <Button look="danger">Delete</Button>
      <Button look="live">Go LIVE</Button>
      <Button look="primary" disabled>
        Off
      </Button>
      <Button busy>Saving…</Button>
    </div>
    <div className={styles.wrap}>
      <Button look="primary" size="small" icon={<QlIcon name="plus" />}>
        New gift event
      </Button>
      <Button size="small">Test</Button>
      <Button look="quiet" size="small" icon={<QlIcon name="swap" />}>
        Switch game
      </Button>
      <IconButton label="Settings">
        <QlIcon name="settings" />
      </IconButton>
      <IconButton label="More" look="quiet" size="small">
        <QgIcon name="more" />
      </IconButton>
    </div>
  </Card>
);

/**
 * The order control sits in the card's action slot and the rest in its body, but all of them take
 * their state from here. There is no list of sounds behind them, so a new order or search changes
 * only the controls themselves.
 */
export function ChoiceSamples() {
  // The type is spelled out because a plain useState('all') would infer string and lose the check
  // against the tab ids. The id also goes into the search label, so the second tab reads "Search
  // mine sounds". The third tab has no count, which shows that form as well.
  const [tab, setTab] = useState<'all' | 'mine' | 'shared'>('all');
  // The union has to match the two option values of the segmented control. A third option needs
  // adding in both places.
  const [order, setOrder] = useState<'new' | 'name'>('new');
  const [agreed, setAgreed] = useState(true);
  // One query for all three tabs: text typed under "All" is still there after a switch to "Mine".
  const [query, setQuery] = useState('');
  return (
    <Card
      title="Choices"
      action={
        <Segmented
          label="Order"
          size="small"
          value={order}
          onChange={setOrder}
          options={[
            { value: 'new', label: 'Newest' },
            { value: 'name', label: 'Name' },
          ]}
        />
      }
    >
      <Tabs
        label="Sounds"
        active={tab}
        onChange={setTab}
        tabs={[
          { id: 'all', label: 'All', count: 128 },
          { id: 'mine', label: 'Mine', count: 14 },
          { id: 'shared', label: 'Shared with me' },
        ]}
      >
        <div className={styles.stack} style={{ paddingTop: 16 }}>
          <SearchInput label={`Search ${tab} sounds`} value={query} onChange={setQuery} />
          <Checkbox on={agreed} onChange={setAgreed}>
            I have read and agree to the rules for shared sounds
          </Checkbox>
        </div>
      </Tabs>
    </Card>
  );
}

/**
 * Puts the fields together as they would stand in a login screen. The card has no title prop and
 * brings its own heading instead.
 */
export function FieldSamples() {
  // Email and password start filled and the note starts empty, so the card shows fields with
  // content next to one with its placeholder.
  const [email, setEmail] = useState('mira@example.com');
  const [password, setPassword] = useState('correct horse');
  const [note, setNote] = useState('');
  // Starts switched on, and only the switch itself reads it.
  const [keep, setKeep] = useState(true);
  // There is no form element around the fields, and the last button has the type "button", so a
  // press submits nothing. Its pending flag is fixed at false, which keeps it on the idle text.
  // The caps lock callback is an empty function, so the card itself doesn't react to that key.
  return (
    <Card>
      <h2>Welcome back</h2>
      <Field label="Email">
        <TextInput value={email} onChange={setEmail} />
      </Field>
      <Field label="Password" side={<button type="button">Forgot password?</button>}>
        <PasswordInput value={password} onChange={setPassword} onCapsLock={() => {}} />
      </Field>
      <Field label="Note" hint="Only you see it.">
        <TextArea value={note} onChange={setNote} placeholder="What is this for?" />
      </Field>
      <FormNote tone="warn" icon="wifiOff" title="You’re offline.">
        Check your internet connection, then try again.
      </FormNote>
      <Switch label="Keep me signed in" detail="for 30 days on this PC" on={keep} onChange={setKeep} />
      <SubmitButton type="button" pending={false} idle="Log in" />
    </Card>
  );
}
