/*
 * Answers the channels for trigger mappings and their shares, and keeps the live session's rules
 * in step with the service. A created or updated rule is stored first and then put into the live
 * list by `putLive`; a deleted one is filtered out. A new order replaces the live list as a whole,
 * and a successful import has it refreshed. Reading rules and getting, creating or looking up a
 * share leave the session alone.
 */
import type { HandlersOf } from '#shared/channels/table.ts';
import type { triggerMappingRows } from '#shared/channels/trigger-mappings.ts';
import type { ApiResult } from '#shared/result.ts';
import { withPoolHead } from '#shared/rules/event-pool.ts';
import type { MappingShare, MappingSharePreview, SharedMappings } from '#shared/rules/mapping-share.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { LiveList } from '../live/go-live/live-lists.ts';
import type { LiveManager } from '../live/live-manager.ts';
import { createShareImport } from '../service/import-share.ts';
import { mayBeStored } from '../service/may-be-stored.ts';
import { createRuleFamily } from '../service/rule-family.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { member, withMembers } from '../service/with-members.ts';

const PATH = '/api/user-trigger-mappings';
const SHARES = '/api/mapping-shares';

interface Operations {
  service: Pick<ServiceClient, 'get' | 'post' | 'patch' | 'put' | 'del' | 'session'>;
  manager: Pick<LiveManager, 'activeGameId' | 'patchMappings'>;
  /** The live session's copy of the rules. */
  liveMappings: LiveList;
}

export function triggerMappingChannels({
  service,
  manager,
  liveMappings,
}: Operations): HandlersOf<typeof triggerMappingRows> {
  // `refresh` is handed over as a bare function, so it must work without `this`.
  const rules = createRuleFamily<TriggerMapping>({
    service,
    path: PATH,
    member: 'mapping',
    changed: liveMappings.refresh,
  });

  const list = async (gameId: string) =>
    member(
      'mappings',
      await service.get<{ mappings: TriggerMapping[] }>(`${PATH}?gameId=${encodeURIComponent(gameId)}`),
    );
  const lookUp = async (code: string) =>
    member(
      'preview',
      await service.get<{ preview: MappingSharePreview }>(
        `${SHARES}/lookup?code=${encodeURIComponent(code)}`,
      ),
    );

  // The steps of an import are handed over as functions, and `createShareImport` decides their
  // order. `lookUp` and `list` are the same ones that the channels use.
  const importShare = createShareImport({
    lookUp,
    list,
    // The answer stays whole, as the import needs the game's id along with its rules.
    send: async (body) =>
      withMembers(['gameId', 'mappings'], await service.post<SharedMappings>(`${SHARES}/import`, body)),
    // Not through `rules`: its refresh would make the other shortcuts live before they are disabled.
    disable: async (id) =>
      member(
        'mapping',
        await service.patch<{ mapping: TriggerMapping }>(`${PATH}/${encodeURIComponent(id)}`, {
          enabled: false,
        }),
      ),
    markSignIn: service.session.mark,
  });

  /** Applies the edit to the live session at once, before the list is reloaded. */
  function putLive(answer: ApiResult<TriggerMapping>): ApiResult<TriggerMapping> {
    // A rule for another game is stored but must not enter the live list.
    if (answer.ok && answer.data.gameId === manager.activeGameId) {
      const { data: stored } = answer;
      manager.patchMappings((mappings) => {
        const index = mappings.findIndex(({ id }) => id === stored.id);
        // A known rule keeps its place and a new one goes last: with r1 and r2 live, a changed r1
        // stays first and r3 comes third. Both ways build a new array and leave the old one
        // untouched.
        return index < 0 ? [...mappings, stored] : mappings.with(index, stored);
      });
    }
    return answer;
  }

  return {
    GET_TRIGGER_MAPPINGS: list,
    // `withPoolHead` runs before the rule is sent, so that a rule with an event pool carries the
    // pool's first event as its own command.
    CREATE_TRIGGER_MAPPING: async (input) => putLive(await rules.create(withPoolHead(input))),
    UPDATE_TRIGGER_MAPPING: async (input) => putLive(await rules.update(withPoolHead(input))),
    async DELETE_TRIGGER_MAPPING(deleted) {
      const answer = await rules.delete(deleted);
      // No comparison of games is needed: if the rule belongs to another game, no live id matches
      // and the filter keeps everything.
      if (answer.ok) manager.patchMappings((mappings) => mappings.filter(({ id }) => id !== deleted));
      return answer;
    },
    async REORDER_TRIGGER_MAPPINGS(order) {
      // Has to be taken before the request is sent, since `take` gets it together with the answer
      // to relate the new order to that moment.
      const mark = liveMappings.mark();
      const answer = withMembers(
        ['mappings'],
        await service.post<{ mappings: TriggerMapping[] }>(`${PATH}/reorder`, order),
      );
      if (answer.ok && order.gameId === manager.activeGameId) liveMappings.take(mark, answer.data);
      // Also for another game: somebody may be going live with it, and have read the old order.
      else if (mayBeStored(answer)) liveMappings.refresh();
      // The live list takes the whole object, while the interface gets only the rules inside it.
      return member('mappings', answer);
    },

    // Null is a valid value here, for a game without a share, and not a failure.
    MAPPING_SHARE_GET: async (gameId) =>
      member(
        'share',
        await service.get<{ share: MappingShare | null }>(`${SHARES}?gameId=${encodeURIComponent(gameId)}`),
      ),
    MAPPING_SHARE_CREATE: async (input) =>
      member('share', await service.post<{ share: MappingShare }>(SHARES, input)),
    MAPPING_SHARE_LOOKUP: lookUp,
    async MAPPING_SHARE_IMPORT(input) {
      const answer = await importShare(input);
      // What may have arrived without an answer waits for the next try: its shortcuts aren't switched off yet.
      if (answer.ok) liveMappings.refresh();
      return answer;
    },
  };
}
