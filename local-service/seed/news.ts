import type { AppBanner, NewsPost } from '#shared/app/content.ts';
import { DAY_MS } from '#shared/clock.ts';

const GUIDE = `This is the long version of what we tell everybody who asks how to plan a first stream with gift events. Take what you need and leave the rest.

Start with one game. It is tempting to set up everything at once, but viewers need a moment to learn what their gifts do. Three or four events are enough for the first evening, and they are easy to remember.

Give the smallest gift something that is seen at once. A flock of gulls, a burst of confetti, a sound. People send it to find out what happens, and then they send it again.

Keep the middle for help. Heal the player, drop a crate, repair the bridge. An audience that can only make trouble gets tired of it sooner than you think.

Put one big event at the top, and talk about it. It doesn't have to happen often. It only has to be possible.

Mind the pauses. Every event can wait a moment before it starts, and every chat command can rest between two uses. Five seconds feel long in a game, and short in a chat.

Test without an audience. The play button beside each event sends it to your game as if a viewer had done it. Go through the whole list once before you go live.

Use sounds sparingly. One sound for each kind of event is plenty. If two of them play at the same time, the sound settings decide which one wins.

Look at the numbers after the stream. The start page shows how many gifts came and how many events ran. If a gift never comes, move its event to another one.

Change one thing at a time. If the evening went well, you will know why.

And have a glass of water beside you. It will be a long stream.`;

/** How many days ago, the title and the text; the first ones are the newest. */
const POSTS: readonly (readonly [ageInDays: number, title: string, body: string, withoutPicture?: true])[] = [
  [
    1,
    'Coral Drift is here',
    'Race a tiny submarine through a reef that your viewers rebuild while you steer.\n\nNine events wait for you, from a curious seal to a heavy anchor. You find the game in the library.',
  ],
  [
    4,
    'A gift list for your country',
    'TikTok offers different gifts in different countries. Choose yours in the settings, and you only see gifts that your viewers can really send.\n\nEvents on gifts that left your country are kept. They work again when the gift comes back.',
  ],
  [9, 'How to plan your first stream', GUIDE],
  [
    16,
    'Short interruption on Sunday morning',
    'We move to new machines on Sunday between 4:00 and 4:30 UTC. Streams that are already running go on.',
    true,
  ],
  [
    27,
    'Block Party opens its doors',
    'Mini games on our server: join with your own address and let your viewers change the floor under your feet.',
  ],
  [
    48,
    'Random events',
    'One gift, many outcomes. Put up to 25 events into a pool and let chance decide which of them happens.\n\nYou can make some of them more likely than others.',
  ],
  [
    83,
    'Rust Harbor on two more stores',
    'The mod now works with the Epic Games and Xbox versions. Start the set-up again, and the right files are installed.',
  ],
  [
    140,
    'Thank you for 10,000 streams',
    'Last week somebody started the ten thousandth stream with Kelvori. It was a quiet evening in Moss & Mire, with 412 frogs.\n\nThank you to everybody who was there.',
  ],
];

export const newsPosts = (firstStart: number): NewsPost[] =>
  POSTS.map(([ageInDays, title, body, withoutPicture], index) => ({
    id: `news-${POSTS.length - index}`,
    title,
    body,
    ...(!withoutPicture && { imageUrl: `/art/news/${POSTS.length - index}.svg` }),
    publishedAt: new Date(firstStart - ageInDays * DAY_MS).toISOString(),
  }));

export const TEAM_BANNER: AppBanner = {
  message: 'We are looking for streamers who try out new games with us: https://kelvori.example/try',
  type: 'info',
  dismissible: true,
};
