/*
 * Turns gifts, follows, shares and chat messages of the stream into webhook deliveries. The
 * exported functions look up the matching rules in the session's triggers and pass each to
 * queueWebhook, which checks the switch and the cooldown and hands a callback to the session's
 * lanes. The event isn't held up: a lane calls fireWebhook, which builds the payload, delivers it
 * with its retries and reports one outcome. Its result tells the lane whether the tool gave a sign
 * of life.
 */
import { randomUUID } from 'node:crypto';
import { errorText } from '#shared/result.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import type { DeliveredGift } from '#shared/rules/webhook-payloads.ts';
import { livePayload, NO_GIFT, WEBHOOK_DELIVERY_ID_HEADER } from '#shared/rules/webhook-payloads.ts';
import { webhookRequest } from '#shared/rules/webhook-request.ts';
import { NoAnswerError } from '../../service/answer-limit.ts';
import type { NormalizedGiftEvent } from '../gift-event.ts';
import { soundsForUnit } from '../gift-event.ts';
import type { Live } from '../live.ts';
import { toTelemetryTriggerType } from '../mapping-outcome.ts';
import { matchGiftIndex } from '../trigger-indexes.ts';
import type { Viewer } from '../viewer.ts';
import type { ChatMessage } from './chat.ts';
import { reportEffect } from './effect-report.ts';
import type { InTime } from './request-lanes.ts';
import { playSound } from './sounds.ts';
import { deliverWebhook } from './webhook-delivery.ts';

export function executeGiftWebhooks(live: Live, gift: NormalizedGiftEvent): void {
  const { canonicalGiftId: giftId, giftName, repeatCount: giftCount } = gift;
  const viewer = { name: gift.gifterName, sender: gift.sender };
  for (const mapping of matchGiftIndex(live.session.triggers.webhooks.gifts, giftId)) {
    // One delivery for each new unit. The first refusal ends the rule's turn for this event, and
    // the next rule still gets its own.
    for (let unit = 0; unit < gift.newUnits; unit++) {
      // `giftCount` is the count of the whole combo, not the number of this unit: each delivery of
      // a combo of 90 says 90.
      const sent = queueWebhook(live, mapping, viewer, { giftId, giftName, giftCount });
      if (!sent) break;
      if (unit === 0 && soundsForUnit(gift, mapping, unit)) playSound(live, mapping, 'webhook');
    }
  }
}

const sendAll = (live: Live, mappings: readonly WebhookMapping[], viewer: Viewer): void => {
  for (const mapping of mappings) {
    // A rule that is refused stays silent, too.
    if (queueWebhook(live, mapping, viewer)) playSound(live, mapping, 'webhook');
  }
};

export const executeFollowerWebhooks = (live: Live, viewer: Viewer): void =>
  sendAll(live, live.session.triggers.webhooks.follower, viewer);

export const executeShareWebhooks = (live: Live, viewer: Viewer): void =>
  sendAll(live, live.session.triggers.webhooks.share, viewer);

/**
 * The text has to equal a command in the index; most chat finds none and ends with the empty list.
 */
export const handleChatForWebhooks = (live: Live, message: ChatMessage): void =>
  sendAll(live, live.session.triggers.webhooks.chatCommands.get(message.text) ?? [], message);

type Sender = Pick<Viewer, 'name' | 'sender'>;

/** Empty: the streamer entered no address. */
const originOf = ({ url }: WebhookMapping): string => (URL.canParse(url) ? new URL(url).origin : '');

/** False when the rule is on cooldown, or webhooks are switched off. The request itself isn't awaited. */
function queueWebhook(live: Live, mapping: WebhookMapping, viewer: Sender, gift = NO_GIFT): boolean {
  const { cooldowns, webhookLanes } = live.session;
  const { id, cooldownMs } = mapping;
  // Cooldowns count by rule id, so two rules for the same address don't block each other.
  if (!live.switches.webhooks || !cooldowns.webhooks.pass(id, cooldownMs)) return false;
  return webhookLanes.enter(originOf(mapping), id, (inTime) =>
    fireWebhook(live, mapping, viewer, gift, inTime),
  );
}

/** Never rejects; false when no answer came. */
async function fireWebhook(
  live: Live,
  mapping: WebhookMapping,
  { name, sender }: Sender,
  gift: DeliveredGift,
  inTime: InTime,
): Promise<boolean> {
  const { deps, sessionId } = live;
  const { fetch: request, clock, log } = deps;
  const { id: mappingId, trigger } = mapping;
  // Made once, outside the retries, so that all attempts of a delivery carry the same id.
  const deliveryId = randomUUID();
  // The time is that of the delivery's start, which can be later than the event if it waited in a
  // lane.
  const payload = livePayload(trigger, name, gift, clock.now());
  const origin = originOf(mapping);
  const report = (error: string | null) =>
    reportEffect({ deps, sessionId }, mappingId, {
      commandCode: 'webhook',
      triggerType: toTelemetryTriggerType(trigger),
      giftId: gift.giftId,
      status: error === null ? 'dispatched' : 'failed',
      error,
    });
  try {
    // Inside the `try`, so that an address that can't be used becomes a failed report and not a
    // rejection in the lane.
    const { url: address, headers, ...init } = webhookRequest(mapping, payload, sender);
    // The id comes last and wins over a header of the same name from the rule.
    const sent = { ...init, headers: { ...headers, [WEBHOOK_DELIVERY_ID_HEADER]: deliveryId } };
    const { ok, status, attempts } = await deliverWebhook({ request, inTime, clock }, address, sent);
    report(ok ? null : `Webhook returned HTTP ${status} after ${attempts} attempt(s)`);
    if (!ok) log('warn', 'Webhook non-OK response', { origin, mappingId, status, attempts, deliveryId });
    // True even for an HTTP error: the tool did answer.
    return true;
  } catch (error) {
    report(errorText(error));
    log('error', 'Webhook request failed', { origin, mappingId, deliveryId, error: errorText(error) });
    // A refused connection counts as an answer here; a request that ran out of time doesn't.
    return !(error instanceof NoAnswerError);
  }
}
