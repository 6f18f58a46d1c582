/*
 * Chooses which editing pane to show from session.pane and passes it what it needs. The panes
 * share the session's draft, one update function and the list of edited keys, so a change made in
 * one is there when another opens.
 */
import type { Ref } from 'react';
import { EventEditor } from './event/event-editor.tsx';
import { KeysEditor } from './event/keys-editor.tsx';
import { SoundEditor } from './sound/sound-editor.tsx';
import { TriggerEditor } from './trigger/trigger-editor.tsx';
import type { Editor, EditorProps } from './use-editor.ts';

interface Props {
  editor: Editor;
  lists: Pick<EditorProps, 'platform' | 'commands' | 'gifts' | 'sounds'>;
  /**
   * Reaches just the trigger pane, so the ref is empty while another pane is shown. The window's
   * choice of first focus relies on that.
   */
  giftSearch: Ref<HTMLInputElement>;
}

/** Hands the pane that is shown its share of the editor. */
export function EditorPane({ editor, lists, giftSearch }: Props) {
  const { session, context, update } = editor;
  const common = { draft: session.draft, update, edited: editor.editedKeys };
  if (session.pane === 'trigger') {
    return (
      <TriggerEditor
        {...common}
        platform={lists.platform}
        gifts={lists.gifts}
        usedGifts={editor.usedGifts}
        minLikes={context.minLikes}
        giftChosen={session.giftChosen}
        chatRefusals={session.chatRefusals}
        onPickGift={editor.pickGift}
        searchRef={giftSearch}
      />
    );
  }
  // A deleted sound is replaced by null through the editor, so the draft doesn't keep pointing at
  // it.
  if (session.pane === 'sound') {
    return (
      <SoundEditor
        {...common}
        sounds={lists.sounds}
        upload={editor.upload}
        priorityMode={editor.priorityMode}
        onDeleted={(soundId) => editor.replaceSound(soundId, null)}
      />
    );
  }
  // What is left is the event pane. A keyboard game sets keys here, so it needs neither the
  // command list nor the test and random actions.
  if (context.isKeyboard) return <KeysEditor {...common} />;
  return (
    <EventEditor
      {...common}
      platform={lists.platform}
      commands={lists.commands}
      initial={session.initial}
      uses={editor.uses}
      onTest={editor.testEvent}
      onRandom={editor.makeRandom}
    />
  );
}
