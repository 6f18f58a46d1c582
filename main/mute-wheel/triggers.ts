import type { Clock } from '#shared/clock.ts';
import type { MuteWheelAction, MuteWheelTrigger, MuteWheelTriggerType } from '#shared/mute-wheel/config.ts';
import { MUTE_WHEEL_ACTIONS } from '#shared/mute-wheel/config.ts';
import { chatCommandKey } from '#shared/rules/chat-command.ts';
import { Cooldowns } from '../live/cooldowns.ts';
import type { MuteWheelEngagement, MuteWheelGiftInput } from '../live/feeds/mute-wheel.ts';

export interface EarnedSpins {
  action: MuteWheelAction;
  count: number;
}

const firstPerAction = (candidates: readonly MuteWheelTrigger[]): MuteWheelTrigger[] =>
  MUTE_WHEEL_ACTIONS.flatMap((action) => candidates.find((trigger) => trigger.action === action) ?? []);

/** Which spins the viewers' actions earn in one session. `triggers` returns the current ones. */
export function createSpinTriggers(triggers: () => readonly MuteWheelTrigger[], clock: Pick<Clock, 'now'>) {
  const cooldowns = new Cooldowns(clock);
  /** Gift units and likes that weren't enough for a spin, by viewer and trigger. */
  const unspent = new Map<string, number>();

  const ofKind = (kind: MuteWheelTriggerType) => triggers().filter(({ trigger }) => trigger === kind);

  function save(viewerKey: string, { id, trigger }: MuteWheelTrigger, amount: number, price: number): number {
    const key = `${viewerKey}:${trigger}:${id}`;
    const total = (unspent.get(key) ?? 0) + amount;
    if (total % price) unspent.set(key, total % price);
    else unspent.delete(key);
    return Math.floor(total / price);
  }

  function fire({ id, action, cooldownMs }: MuteWheelTrigger, count: number): EarnedSpins[] {
    if (count <= 0) return [];
    if (cooldownMs <= 0) return [{ action, count }];
    return cooldowns.pass(id, cooldownMs) ? [{ action, count: 1 }] : [];
  }

  const fireFirst = (
    candidates: MuteWheelTrigger[],
    spins: (trigger: MuteWheelTrigger) => number = () => 1,
  ) => firstPerAction(candidates).flatMap((trigger) => fire(trigger, spins(trigger)));

  return {
    gift({ canonicalGiftId, newUnits, value, nativeUnit, viewerKey }: MuteWheelGiftInput): EarnedSpins[] {
      if (!(newUnits > 0)) return [];
      const all = ofKind('gift');
      const own = all.filter(({ giftId }) => giftId === canonicalGiftId);
      // A value in another unit can't be compared with the minimum.
      const admits = ({ giftId, minUnitValue }: MuteWheelTrigger) =>
        giftId === null && (value.unit !== nativeUnit || value.amount >= minUnitValue);
      return fireFirst(own.length ? own : all.filter(admits), (trigger) =>
        save(viewerKey, trigger, newUnits, trigger.unitsPerSpin),
      );
    },
    likes: (viewerKey: string, count: number): EarnedSpins[] =>
      count > 0
        ? fireFirst(ofKind('like'), (trigger) => save(viewerKey, trigger, count, trigger.likesRequired))
        : [],
    engagement: (kind: MuteWheelEngagement): EarnedSpins[] => fireFirst(ofKind(kind)),
    chat: (message: string, isSubscriber: boolean): EarnedSpins[] =>
      fireFirst(
        ofKind('chat_command').filter(
          ({ chatCommand, subscribersOnly }) =>
            chatCommandKey(chatCommand) === chatCommandKey(message) && (isSubscriber || !subscribersOnly),
        ),
      ),
  };
}
