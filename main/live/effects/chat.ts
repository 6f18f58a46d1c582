import type { LiveChatPayload } from '#shared/live/events.ts';
import { chatCommandKey } from '#shared/rules/chat-command.ts';
import { handleChatForLucky } from '../feeds/lucky-lanes.ts';
import { feedMuteWheelChat } from '../feeds/mute-wheel.ts';
import type { Live } from '../live.ts';
import type { Effect } from '../run-effects.ts';
import { runEffects } from '../run-effects.ts';
import type { Viewer } from '../viewer.ts';
import { viewerOf } from '../viewer.ts';
import { handleChatForCommands } from './chat-commands.ts';
import { handleChatForJumpscare } from './jumpscares.ts';
import { executeSoundboardForChat } from './soundboard.ts';
import { handleChatForWebhooks } from './webhooks.ts';

/** A message that may be a command: keywords match the whole of it, whatever its case and width. */
export interface ChatMessage extends Viewer {
  text: string;
  isSubscriber: boolean;
}

/** What a message can set off, in this order. */
const CHAT_EFFECTS: readonly Effect<ChatMessage>[] = [
  executeSoundboardForChat,
  handleChatForCommands,
  handleChatForJumpscare,
  handleChatForWebhooks,
  handleChatForLucky,
  feedMuteWheelChat,
];

export function handleChat(live: Live, chat: LiveChatPayload): void {
  runEffects(live, [readAloud], chat);
  const text = chatCommandKey(chat.comment);
  const message = { ...viewerOf(chat.user), text, isSubscriber: chat.isSubscriber };
  if (text) runEffects(live, CHAT_EFFECTS, message);
}

const readAloud = ({ speech }: Live, chat: LiveChatPayload): void => speech.handleChatForTts(chat);
