/*
 * Turns a fixed table of support conversations into stored tickets for one user. Times are written
 * as hours before a given moment, so the conversations keep the same ages whenever the tickets are
 * made. Ids, agents and picture names follow from positions in the table, so the same user and
 * moment give equal records.
 */
import { MINUTE_MS } from '#shared/clock.ts';
import type { StoredAttachment, StoredTicket } from '../records.ts';

/**
 * Hours may be fractions: 29.9 comes six minutes after 30.
 */
type Line = readonly [
  kind: 'customer' | 'agent' | 'system',
  hoursAgo: number,
  body: string,
  /** How many pictures, or the name of a text file. */
  attached?: number | string,
];

interface TicketSeed {
  subject: string;
  status: StoredTicket['status'];
  /** How long ago the streamer last looked. */
  readHoursAgo: number;
  /**
   * Oldest first: the first line gives the ticket's createdAt and the last its updatedAt, and
   * nothing sorts them. The generated sound lines run from 100 down to 25 hours, so what follows
   * them has to start below 25.
   */
  lines: readonly Line[];
}

/** The streamer and the desk in turn, three hours apart. */
const SOUND_HUNT = [
  'My gift sounds crackle after about an hour of LIVE.',
  'Sorry to hear that. Does text to speech crackle too?',
  'Yes, everything that Kelvori plays.',
  'And the game itself?',
  'The game sounds fine.',
  'Which output have you chosen in the settings?',
  'My USB headset.',
  'Could you try the system default for one stream?',
  'Tried it. Same thing, a little later.',
  'Is the system default the same headset?',
  'Oh. Yes, it is.',
  'No problem. Do you have speakers to try?',
  'The monitor has some. I’ll use them tonight.',
  'Thank you. Take your time.',
  'Three hours and not one crackle!',
  'Good, so it is the way to the headset. Is it plugged into a hub?',
  'Yes, together with the camera.',
  'That may be too much for one hub. Is there a free port on the PC?',
  'One at the back. I moved the headset there.',
  'How did it go?',
  'Better, but it came back during a long combo.',
  'How many sounds were playing at once?',
  'Forty or so. Somebody really likes roses.',
  'Try “Limit how many” in the settings, with three sounds.',
  'Done. Do you need anything else from me?',
  'The list of your sound devices would help.',
].map((body, index): Line => [index % 2 ? 'agent' : 'customer', 100 - index * 3, body]);

/**
 * The position decides a ticket's id and its agent: the first is ticket-1 with Ida, the second
 * ticket-2 with Jonas. The system lines name the same agents in plain text, so moving or inserting
 * an entry can make them disagree.
 */
const TICKETS: readonly TicketSeed[] = [
  {
    subject: 'Gulls keep coming after the stream',
    status: 'waiting',
    readHoursAgo: 5.5,
    lines: [
      [
        'customer',
        76,
        'Yesterday I ended my stream, but the gulls in Skyward Isles kept coming for another minute.\n\nIs that a bug, or do they just like me?',
      ],
      ['system', 75, 'Ida took over this ticket.'],
      [
        'agent',
        74,
        'Hello Mira! They may well like you. Gifts that arrived before the end are still carried out, one after the other. How many were there?',
      ],
      ['customer', 50, 'A combo of 300 roses. I see.'],
      ['agent', 6, 'That explains it. You can set a pause between two events, then fewer of them pile up.'],
      ['agent', 5, 'Could you tell me which version of the mod you have? You find it on the game’s page.'],
    ],
  },
  {
    subject: 'Overlay looks blurry in my broadcasting program',
    status: 'in_progress',
    readHoursAgo: 1,
    lines: [
      ['customer', 30, 'The follower alert is blurry. Here is how it looks on my side.'],
      ['customer', 29.9, 'Shared an image', 3],
      ['customer', 29.8, 'Shared an image', 2],
      ['system', 28, 'Jonas took over this ticket.'],
      ['agent', 27, 'Thank you for the pictures. We can see it too and are working on it.'],
    ],
  },
  {
    subject: 'Could you add a game about trains?',
    status: 'open',
    readHoursAgo: 0,
    lines: [['customer', 2, 'My viewers ask for it every evening.']],
  },
  {
    subject: 'I can’t find my invoice',
    status: 'closed',
    readHoursAgo: 400,
    lines: [
      ['customer', 600, 'Where do I find my invoice?'],
      ['agent', 590, 'There is none: Kelvori costs nothing.'],
      ['customer', 580, 'Even better. Thank you!'],
      ['system', 579, 'This ticket was closed.'],
    ],
  },
  {
    subject: 'Sounds crackle after an hour',
    status: 'waiting',
    readHoursAgo: 10,
    lines: [
      ...SOUND_HUNT,
      ['customer', 21, 'Here it is.', 'sound-devices.txt'],
      ['agent', 18, 'Thank you. The headset’s driver is four years old. Could you update it?'],
      ['customer', 11, 'Updated. I’m going live now.'],
      ['agent', 8, 'Did the sound stay clean this time?'],
    ],
  },
];

/**
 * Each name is also part of its avatar's path, such as /art/avatar/Ida.svg.
 */
const AGENTS = ['Ida', 'Jonas'];

/**
 * The type of `attached` chooses the result: a string gives one text file of that name, a number
 * that many pictures, and 0 an empty list.
 */
function attachments(messageId: string, line: number, attached: number | string): StoredAttachment[] {
  if (typeof attached === 'string')
    return [{ id: `${messageId}-1`, fileName: attached, fileSize: 912, contentType: 'text/plain', path: '' }];
  // `line` counts from 0 and pictures from 1: the second message of the blurry overlay has three,
  // overlay-11.png to overlay-13.png, with sizes 48211, 57588 and 66965. The names don't contain
  // the ticket, so pictures on the same line of another ticket would share these paths.
  return Array.from({ length: attached }, (_, picture) => ({
    id: `${messageId}-${picture + 1}`,
    fileName: `overlay-${line}${picture + 1}.png`,
    fileSize: 48_211 + picture * 9_377,
    contentType: 'image/png',
    path: `/art/scare/overlay-${line}${picture + 1}.png`,
  }));
}

export function seededTickets(userId: string, now: number): StoredTicket[] {
  // More hours mean an earlier time, and 0 is `now` itself.
  const at = (hours: number) => new Date(now - hours * 60 * MINUTE_MS).toISOString();
  return TICKETS.map(({ subject, status, readHoursAgo, lines }, ticket) => {
    const id = `ticket-${ticket + 1}`;
    // A condition that is false spreads no fields, so a customer's message gets only an authorId,
    // an agent's only a name and avatar, and a system message none of them.
    const messages = lines.map(([authorKind, hours, body, attached = 0], index) => ({
      id: `${id}-${index + 1}`,
      body,
      authorKind,
      ...(authorKind === 'customer' && { authorId: userId }),
      ...(authorKind === 'agent' && {
        authorName: AGENTS[ticket % AGENTS.length],
        authorAvatar: `/art/avatar/${AGENTS[ticket % AGENTS.length]}.svg`,
      }),
      createdAt: at(hours),
      attachments: attachments(`${id}-${index + 1}`, index, attached),
    }));
    // A ticket without lines would get `now` for both times. In the first ticket, readAt at 5.5
    // hours falls between the agent's answers at 6 and 5, so the last one is newer than the last
    // look.
    return {
      id,
      userId,
      subject,
      status,
      createdAt: messages[0]?.createdAt ?? at(0),
      updatedAt: messages.at(-1)?.createdAt ?? at(0),
      readAt: at(readHoursAgo),
      messages,
    };
  });
}
