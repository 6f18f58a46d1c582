/*
 * Checks the two pure functions behind the notices, without rendering anything. The first table
 * gives pickNotice an update, a banner and a changed state, and expects what the rail and the chip
 * show. The second gives splitBannerLink a message and expects the text left over, the address and
 * the button's label.
 */
import { expect, test } from 'vitest';
import { splitBannerLink } from './banner-link.ts';
import { pickNotice } from './pick-notice.ts';

/**
 * Nothing put away and nothing asked for; each case spreads its own changes over this.
 */
const calm = {
  laterVersion: null,
  downloadHidden: false,
  failDismissed: null,
  promoted: false,
  dismissedBanners: [],
  bars: 1,
};
const download = { kind: 'downloading', percent: 40 } as const;
const ready = { kind: 'ready', version: '2.1.0' } as const;
const failed = { kind: 'failed', message: 'net::ERR' } as const;
/**
 * The cast lets a case use a type outside the known ones, such as "party", which must rank as
 * info.
 */
const banner = (type: string, message = 'Hello') => ({ type, message, dismissible: true }) as never;

// Columns: name, update, banner, state changes, rail, chip. In the first case the critical banner
// ranks 0 and the ready update 2; the lower number takes the rail, and the update is left as the
// chip.
test.each([
  ['a critical banner before a ready update', ready, banner('critical'), {}, 'banner', ready],
  [
    'an update that was asked for before everything',
    download,
    banner('critical'),
    { promoted: true },
    'update',
    null,
  ],
  ['a failure before a warning', failed, banner('warning'), {}, 'update', null],
  [
    'a warning once the failure is closed',
    failed,
    banner('warning'),
    { failDismissed: 'net::ERR' },
    'banner',
    null,
  ],
  ['news of an unknown kind before a download', download, banner('party'), {}, 'banner', download],
  ['no blank banner', null, banner('critical', ' '), {}, null, null],
  ['no dismissed banner', null, banner('critical'), { dismissedBanners: ['Hello'] }, null, null],
  ['a newer version than the one put off', ready, null, { laterVersion: '2.0.0' }, 'update', null],
  ['nothing of a version put off, but its chip', ready, null, { laterVersion: '2.1.0' }, null, ready],
  ['nothing of a hidden download, but its chip', download, null, { downloadHidden: true }, null, download],
] as const)('shows %s', (_, update, message, state, rail, chip) => {
  expect(pickNotice(update, message, { ...calm, ...state })).toEqual({ rail, chip });
});

// Columns: message, text, address and, where it differs from the host's name, the label. In "Is it
// on? status.example.com!" the closing mark is cut from the link, and the text gets no full stop
// because it already ends in a question mark.
test.each([
  ['Nothing to see', 'Nothing to see', null],
  [
    'Come and talk to us: discord.gg/kelvori.',
    'Come and talk to us.',
    'https://discord.gg/kelvori',
    'discord',
  ],
  [
    'Try it at https://kelvori.example/try today',
    'Try it at kelvori.example/try today',
    'https://kelvori.example/try',
  ],
  ['Is it on? status.example.com!', 'Is it on?', 'https://status.example.com'],
  ['https://kelvori.example/news', 'kelvori.example', 'https://kelvori.example/news'],
  ['Not (a.example.com) but a.example.com', 'Not (a.example.com) but.', 'https://a.example.com'],
  // Somebody else may own the shorter name.
  ['Meet us at example.community', 'Meet us at example.community', null],
  ['Ask help.example.co.uk', 'Ask help.example.co.uk', null],
])('the link of "%s"', (message, text, url, label?: string) => {
  // Without an address this is null, which is also the label expected then.
  const host = url && new URL(url).hostname;
  expect(splitBannerLink(message)).toEqual({ text, url, label: label ?? host });
});
