import { MINUTE_MS } from '#shared/rules/trigger-mapping.ts';
import type { StoredTicket } from '../records.ts';

type Line = readonly [
  kind: 'customer' | 'agent' | 'system',
  hoursAgo: number,
  body: string,
  pictures?: number,
];

interface TicketSeed {
  subject: string;
  status: StoredTicket['status'];
  /** How long ago the streamer last looked. */
  readHoursAgo: number;
  lines: readonly Line[];
}

const TICKETS: readonly TicketSeed[] = [
  {
    subject: 'Gulls keep coming after the stream',
    status: 'waiting',
    readHoursAgo: 20,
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
];

const AGENTS = ['Ida', 'Jonas'];

export function seededTickets(userId: string, now: number): StoredTicket[] {
  const at = (hours: number) => new Date(now - hours * 60 * MINUTE_MS).toISOString();
  return TICKETS.map(({ subject, status, readHoursAgo, lines }, ticket) => {
    const id = `ticket-${ticket + 1}`;
    const messages = lines.map(([authorKind, hours, body, pictures = 0], index) => ({
      id: `${id}-${index + 1}`,
      body,
      authorKind,
      ...(authorKind === 'customer' && { authorId: userId }),
      ...(authorKind === 'agent' && {
        authorName: AGENTS[ticket % AGENTS.length],
        authorAvatar: `/art/avatar/${AGENTS[ticket % AGENTS.length]}.svg`,
      }),
      createdAt: at(hours),
      attachments: Array.from({ length: pictures }, (_, picture) => ({
        id: `${id}-${index + 1}-${picture + 1}`,
        fileName: `overlay-${index}${picture + 1}.png`,
        fileSize: 48_211 + picture * 9_377,
        contentType: 'image/png',
        path: `/art/scare/overlay-${index}${picture + 1}.png`,
      })),
    }));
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
