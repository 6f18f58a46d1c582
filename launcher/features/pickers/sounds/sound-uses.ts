/**
 * Finds what plays a given sound in lists that the caller has already read. `usesOf` puts each
 * list through `rulesPlaying`, and keeps the matching soundboard and jumpscare entries themselves
 * but reduces games and webhooks to counts.
 */
interface PlaysSound {
  audioUploadId?: string | null;
}

/** The lists to count in. A page leaves out those that it doesn't ask about. */
export interface UsageSource<Pad = PlaysSound, Scare = PlaysSound> {
  soundboard?: readonly Pad[];
  jumpscares?: readonly Scare[];
  games?: readonly { gameId: string; name: string; mappings: readonly PlaysSound[] }[];
  webhooks?: readonly PlaysSound[];
}

export interface SoundUses<Pad = PlaysSound, Scare = PlaysSound> {
  soundboard: Pad[];
  jumpscares: Scare[];
  /** Only games that use it, in the order given. */
  games: { gameId: string; name: string; count: number }[];
  webhooks: number;
}

/**
 * A list left out counts as empty, so the result has the same shape whatever a page passes in. A
 * rule whose `audioUploadId` is null or absent matches no sound id.
 */
export const rulesPlaying = <Rule extends PlaysSound>(soundId: string, rules: readonly Rule[] = []): Rule[] =>
  rules.filter(({ audioUploadId }) => audioUploadId === soundId);

export const usesOf = <Pad extends PlaysSound, Scare extends PlaysSound>(
  soundId: string,
  { soundboard, jumpscares, games = [], webhooks }: UsageSource<Pad, Scare>,
): SoundUses<Pad, Scare> => ({
  soundboard: rulesPlaying(soundId, soundboard),
  jumpscares: rulesPlaying(soundId, jumpscares),
  games: games
    .map(({ gameId, name, mappings }) => ({ gameId, name, count: rulesPlaying(soundId, mappings).length }))
    .filter(({ count }) => count > 0),
  webhooks: rulesPlaying(soundId, webhooks).length,
});
