/** Lets the streamer's tools recognise a repeated delivery. */
export const WEBHOOK_DELIVERY_ID_HEADER = 'x-kelvori-delivery-id';

export type DeliveredGift = {
  giftId: string | null;
  giftName: string | null;
  /** The total of the combo so far. */
  giftCount: number | null;
};

export const NO_GIFT: DeliveredGift = { giftId: null, giftName: null, giftCount: null };
const TEST_GIFT: DeliveredGift = { giftId: 'test_gift', giftName: 'Test Gift', giftCount: 1 };

/** Its picture depends on the service: see `testViewerPicture`. */
export const TEST_VIEWER = { nickname: 'Test User', username: 'test_user' };

/** What the streamer's tools are told of a live event, in this order. */
export const livePayload = (trigger: string, sender: string, gift: DeliveredGift, timestamp: number) => ({
  trigger,
  sender,
  ...gift,
  timestamp,
});

export const testPayload = (trigger: string, timestamp: number) => ({
  trigger,
  test: true,
  timestamp,
  sender: TEST_VIEWER.username,
  ...(trigger === 'gift' ? TEST_GIFT : NO_GIFT),
});
