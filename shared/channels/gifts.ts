/*
 * Requests for the gifts of a game and the notices about them. Arguments made with `unchecked`
 * bind the sender's types only: any value passes the schema, and the handler receives it as
 * unknown.
 */
import { z } from 'zod';
import type { SettingsRefusal } from '../app/settings.ts';
import type { Gift } from '../games/catalogue.ts';
import type { GiftNotice, GiftNoticeScope } from '../live/gift-notices.ts';
import type { IpcResult } from '../result.ts';
import { answers, request, unchecked } from './row.ts';

/**
 * Marking the catalogue as seen may answer a SettingsRefusal instead of this.
 */
type Done = IpcResult<{ success: true }>;

export const giftRows = {
  GET_GIFTS: request('gifts:get-all', 'getGifts', [z.string().nullish()], answers<IpcResult<Gift[]>>()),
  GIFT_CATALOG_SEEN: request(
    'gifts:catalog-seen',
    'markGiftCatalogSeen',
    [unchecked<string>()],
    answers<Done | SettingsRefusal>(),
  ),
  GET_GIFT_NOTICE: request(
    'gifts:notice-get',
    'getGiftNotice',
    [unchecked<GiftNoticeScope>()],
    answers<IpcResult<GiftNotice>>(),
  ),
  ACK_GIFT_NOTICE: request(
    'gifts:notice-ack',
    'ackGiftNotice',
    [unchecked<GiftNoticeScope>(), unchecked<string>()],
    answers<Done>(),
  ),
};
