/*
 * Stores an account's mute wheel and sends its frames to the page behind its link. Both PUT and
 * the link renewal go through save, which merges the change, marks the store and then messages the
 * page. Live frames are passed on without being stored.
 */
import type { MuteWheelDto } from '#shared/mute-wheel/config.ts';
import { DEFAULT_MUTE_WHEEL_CONFIG, mergeMuteWheelConfig } from '#shared/mute-wheel/config.ts';
import type { MuteWheelFrameAnswer } from '#shared/mute-wheel/frame.ts';
import type { MuteWheelUpdateRequest } from '#shared/mute-wheel/request-schema.ts';
import { muteWheelLivePushSchema, muteWheelUpdateSchema } from '#shared/mute-wheel/request-schema.ts';
import type { StoredAccount } from '../accounts.ts';
import { linkOf, renewLink, sendTo } from '../links.ts';
import type { Service } from '../service.ts';
import type { Route } from './route.ts';
import { signedIn } from './route.ts';

type Asked = { service: Service; account: StoredAccount };

/**
 * Until a first save the defaults are shown with exists false, and no link is asked for.
 */
const dtoOf = ({ service, account }: Asked): MuteWheelDto =>
  account.muteWheel
    ? { ...account.muteWheel, exists: true, obsUrl: linkOf(service, account, 'mute-wheel') }
    : { enabled: false, exists: false, obsUrl: null, config: DEFAULT_MUTE_WHEEL_CONFIG };

function save(asked: Asked, change: MuteWheelUpdateRequest): MuteWheelDto {
  const { service, account } = asked;
  const before = dtoOf(asked);
  // Only a missing value falls back to the earlier one; false is kept. A first save that doesn't
  // name enabled leaves the wheel off.
  const enabled = change.enabled ?? before.enabled;
  account.muteWheel = { enabled, config: mergeMuteWheelConfig(before.config, change.config) };
  service.store.changed();
  // Switching off sends an empty frame along, while a save with the wheel on names no frame at
  // all.
  sendTo(service, account, 'mute-wheel', '', enabled ? {} : { frame: null });
  return dtoOf(asked);
}

export const muteWheelRoutes: Route[] = [
  signedIn('GET /mute-wheel', null, dtoOf),
  signedIn('PUT /mute-wheel', muteWheelUpdateSchema, (asked) => save(asked, asked.body)),
  signedIn('POST /mute-wheel/regenerate-url', null, (asked) => {
    // Renewed before saving, so that the answer carries the new link.
    renewLink(asked.service, asked.account, 'mute-wheel');
    return save(asked, {});
  }),
  signedIn(
    'POST /mute-wheel/live',
    muteWheelLivePushSchema,
    ({ service, account, body: { frame } }): MuteWheelFrameAnswer => {
      const accepted = Boolean(account.muteWheel?.enabled);
      // The page is messaged even when the frame isn't accepted, then with null in its place.
      sendTo(service, account, 'mute-wheel', '', {
        frame: accepted ? frame : null,
        postedAt: service.clock.now(),
      });
      return accepted ? { accepted } : { accepted, reason: 'disabled' };
    },
  ),
];
