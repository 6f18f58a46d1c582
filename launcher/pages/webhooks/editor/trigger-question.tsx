/*
 * Asks which event sets off the webhook and shows the panel that belongs to the answer. The choice
 * lives in the editor's draft: each control writes through editor.set, and the next render picks
 * the panel from draft.trigger. Gifts and chat commands have something to fill in, whereas
 * followers and shares get a card that only explains. The chat panel works its examples out from
 * the command being typed, so they follow every keystroke.
 */
import { useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useId } from 'react';
import { giftOpts } from '#launcher/data/mappings.ts';
import { GiftPicker } from '#launcher/features/pickers/gifts/gift-picker.tsx';
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { Question } from '#launcher/features/rules/editor-frame.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { Rich, slotParams } from '#launcher/kit/rich-text.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import { textKey } from '#shared/text-key.ts';
import { WhIcon } from '../icons.tsx';
import { commandOf } from '../model/draft.ts';
import { SAMPLE_VIEWER } from '../request/preview.ts';
import { Label, Problem, ReadState } from './parts.tsx';
import styles from './trigger.module.css';
import type { Editor } from './use-editor.ts';
import { SAMPLE_COMMAND } from './words.ts';

/**
 * Tab labels by trigger, stored as text keys and translated during render, so they follow the
 * current language. A trigger offered as a tab needs an entry here, and its name also picks its
 * icon.
 */
const TRIGGER_TABS = {
  gift: textKey('A gift'),
  follower: textKey('New follower'),
  share: textKey('Share'),
  chat_command: textKey('Chat command'),
};

/**
 * Wording for the triggers with nothing to set. The keys double as the type of TriggerCard's prop,
 * so a new entry here also needs its trigger in the condition that renders the card.
 */
const CARDS = {
  follower: {
    title: textKey('Fires once per new follower'),
    text: textKey('Whenever someone follows you during your LIVE. Nothing to pick here.'),
    sample: textKey('Test User followed you'),
  },
  share: {
    title: textKey('Fires each time a viewer shares your LIVE'),
    text: textKey('Whenever someone shares your LIVE. Nothing to pick here.'),
    sample: textKey('Test User shared your LIVE'),
  },
};

/**
 * Sender of the example message that doesn't fire, so the two sample lines come from different
 * viewers.
 */
const OTHER_VIEWER = 'mochi.plays';

interface Props {
  editor: Editor;
  platform: LivePlatform;
  /**
   * The tabs to offer, in this order.
   */
  triggers: readonly WebhookMapping['trigger'][];
}

export function TriggerQuestion({ editor, platform, triggers }: Props) {
  const t = useT();
  // Switching tabs sets only this field. The gift and the command stay in the draft, so going back
  // to a tab finds its earlier value.
  const { trigger } = editor.draft;
  return (
    <Question n={1} title={t('When this happens')}>
      <div className={styles.triggers}>
        <Segmented
          label={t('When this happens')}
          look="tiles"
          value={trigger}
          onChange={(next) => editor.set({ trigger: next })}
          options={triggers.map((value) => ({
            value,
            label: t(TRIGGER_TABS[value]),
            icon: <WhIcon name={value} />,
          }))}
        />
      </div>
      {trigger === 'gift' && <GiftPanel editor={editor} platform={platform} />}
      {trigger === 'chat_command' && <ChatPanel editor={editor} />}
      {(trigger === 'follower' || trigger === 'share') && <TriggerCard trigger={trigger} />}
    </Question>
  );
}

function GiftPanel({ editor: { draft, set }, platform }: Omit<Props, 'triggers'>) {
  const t = useT();
  // Read for this platform only. Until it arrives the picker gets an empty list, and ReadState
  // beneath it tells of the loading or the failure.
  const gifts = useQuery(giftOpts.list(platform));
  return (
    <>
      <div className={styles.gifts} data-section="gift">
        <GiftPicker
          gifts={gifts.data ?? []}
          platform={platform}
          value={draft.giftId}
          onChange={(giftId) => set({ giftId })}
        />
      </div>
      <ReadState read={gifts} failedTo={t("Couldn't load the gifts")} />
      <SmallPrint>
        {t(
          'Cheapest first · in a combo, each gift can send once, and any that land inside the wait are skipped.',
        )}
      </SmallPrint>
    </>
  );
}

/**
 * The sample shows the event a test would send for this trigger, under the same Test User name as
 * the test result.
 */
function TriggerCard({ trigger }: { trigger: keyof typeof CARDS }) {
  const t = useT();
  const { title, text, sample } = CARDS[trigger];
  return (
    <div className={styles.card}>
      <TriggerToken trigger={trigger} size={48} />
      <b>{t(title)}</b>
      <p>{t(text)}</p>
      <SampleLine initials="TU" caption={t('Test sends')} text={t(sample)} />
    </div>
  );
}

function ChatPanel({ editor: { draft, set, problem } }: Pick<Props, 'editor'>) {
  const t = useT();
  const problemId = useId();
  // False unless the editor's current problem is about the command, so a complaint about the
  // address leaves this box unmarked. The one value drives the invalid look, the description link
  // and the message itself, which keeps the three in step.
  const message = problem?.field === 'chatCommand' && t(problem.message);
  // An empty command falls back to the sample, so the examples below have something to show before
  // anything is typed.
  const command = commandOf(draft.chatCommand) || SAMPLE_COMMAND;
  // The command inside a longer message, to show that only the whole message counts.
  const longer = `hello ${command}`;
  // Spreading a string splits it by code point, so an emoji made of two code units stays in one
  // piece. The default covers an empty command, where first would be undefined.
  const [first = '', second, ...rest] = command;
  // Capitalises the second character, as a command often starts with a sign that has no capital:
  // !hug becomes !Hug. A command of one character has its only one raised, so w becomes W.
  const capitalised = second ? first + second.toUpperCase() + rest.join('') : first.toUpperCase();
  // The keys are the names of the slots in the translated sentence below: a fires, b doesn't, and
  // c fires despite its capital. slotParams is given the same object, so the two can't drift
  // apart.
  const nodes = { a: <code>{command}</code>, b: <code>{longer}</code>, c: <code>{capitalised}</code> };
  return (
    <div className={styles.chat} data-section="command">
      <Label title={t('Command')} sub={t('What a viewer types in your LIVE chat')} />
      <TextInput
        label={t('Chat command')}
        icon={<WhIcon name="chat_command" />}
        placeholder={SAMPLE_COMMAND}
        value={draft.chatCommand}
        invalid={Boolean(message)}
        describedBy={message ? problemId : undefined}
        onChange={(chatCommand) => set({ chatCommand })}
      />
      {message && <Problem id={problemId}>{message}</Problem>}
      <div className={styles.card}>
        <p>{t('Fires when the whole message is')}</p>
        <strong>
          <WhIcon name="chat_command" size={22} /> {command}
        </strong>
        <SampleLine initials="PP" caption={SAMPLE_VIEWER.username} text={command}>
          <em data-fires>
            <WhIcon name="check" size={15} /> {t('Fires')}
          </em>
        </SampleLine>
        <SampleLine initials="MO" caption={OTHER_VIEWER} text={longer}>
          <em>
            <WhIcon name="x" size={15} /> {t("Doesn't fire")}
          </em>
        </SampleLine>
      </div>
      <SmallPrint>
        <Rich
          nodes={nodes}
          text={t(
            "**Exact match:** {a} fires, {b} doesn't. Capitals don't matter, so {c} fires too.",
            slotParams(nodes),
          )}
        />
      </SmallPrint>
    </div>
  );
}

interface SampleLineProps {
  initials: string;
  caption: string;
  text: string;
  /**
   * Stands at the end of the line, for the verdict on a chat message. The follower and share cards
   * leave it out.
   */
  children?: ReactNode;
}

/**
 * The initials stand in for an avatar and are hidden from screen readers, which get the caption
 * and the text.
 */
const SampleLine = ({ initials, caption, text, children }: SampleLineProps) => (
  <div className={styles.sample}>
    <i aria-hidden>{initials}</i>
    <span>
      <small>{caption}</small>
      <span className="ellipsis">{text}</span>
    </span>
    {children}
  </div>
);
