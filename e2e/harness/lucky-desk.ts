import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { LUCKY_PLAY_CONFIG_BOUNDS } from '#shared/lucky/play-config.ts';
import { luckyEntrySchema } from '#shared/lucky/records-schema.ts';
import { LUCKY_STYLE_BOUNDS } from '#shared/lucky/style.ts';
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
    /** Keeps each play on stage for as long as the settings allow, so that a slow test still finds it there. */
    async linger(kind: LuckyKind) {
      const { style, playConfig } = await widget(kind);
      await ask('updateLuckyWidget', {
        kind,
        style: { ...style, holdMs: LUCKY_STYLE_BOUNDS.holdMs.max },
        playConfig: { ...playConfig, gapMs: LUCKY_PLAY_CONFIG_BOUNDS.gapMs.max },
      });
    },
    async hasConfig() {
      const state = await ask('getLuckyQueueState', { kind: 'wheel' });
      return state.ok && !state.data.configUnavailable;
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
