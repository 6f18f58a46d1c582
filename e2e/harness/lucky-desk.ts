import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { luckyEntrySchema } from '#shared/lucky/records-schema.ts';
import { liveDesk } from './signed-in-app.ts';
import { startBroadcaster } from './stream-page.ts';

/** The signed-in application, and the broadcasting program that shows its wheel and its cards. */
export async function luckyDesk(options?: Parameters<typeof liveDesk>[0]) {
  const [desk, broadcaster] = await Promise.all([liveDesk(options), startBroadcaster()]);
  const { ask, control } = desk;

  async function widget(kind: LuckyKind) {
    const answer = await ask('getLuckyWidgets');
    const found = answer.ok && answer.data.widgets[kind];
    if (!found) throw new Error(`There is no ${kind}`);
    return found;
  }

  return {
    ...desk,
    widget,
    async openSource(kind: LuckyKind) {
      const source = await broadcaster.open((await widget(kind)).obsUrl, { over: 'dark' });
      return Object.assign(source, { stages: () => source.page.$$eval('.lucky-stage', (all) => all.length) });
    },
    /** Makes one command the only entry, so that a test knows the winner. */
    onlyEntry(kind: LuckyKind, gameId: string, commandCode: string, fields = {}) {
      const entry = { id: commandCode, type: 'command', enabled: true, commandCode, ...fields };
      return ask('saveLuckyProfile', {
        kind,
        gameId,
        enabled: true,
        entries: [luckyEntrySchema.parse(entry)],
      });
    },
    /** Without the command of the seeded rule for any gift. */
    won: (gameId: string) => control.mod(gameId).commands.filter(({ code }) => code !== 'fair_wind'),
  };
}
