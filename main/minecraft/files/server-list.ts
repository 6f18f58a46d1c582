import { join } from 'node:path';
import { writeFileAtomic } from '#node/files.ts';
import { pathExists } from '#node/paths.ts';
import { keyedQueue } from '#shared/async.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError, errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import { readIfPresent } from './disk.ts';
import type { NbtCompound, NbtList, NbtRoot, NbtTag } from './nbt.ts';
import { TAG } from './nbt.ts';
import { readNbt } from './nbt-reader.ts';
import { writeNbt } from './nbt-writer.ts';

const SERVERS_DAT = 'servers.dat';
/** The list as it was before the first edit. */
const SERVERS_DAT_BACKUP = 'servers.dat.kvr-backup';
const EMPTY_LIST: NbtRoot = { name: '', tag: { type: TAG.Compound, value: [] } };

export type ServerListEntry = { name: string; ip: string };

const inTurn = keyedQueue();
const unreadable = (message: string) => new CodedError('SERVERS_DAT_UNREADABLE', message);
const childOf = ({ value }: NbtCompound, key: string) => value.find(([name]) => name === key)?.[1];
const normalizeIp = (address: string): string => address.trim().toLowerCase();

function hasAddress(element: NbtTag, address: string): boolean {
  const ip = element.type === TAG.Compound ? childOf(element, 'ip') : undefined;
  return ip?.type === TAG.String && normalizeIp(ip.value) === normalizeIp(address);
}

const newEntry = ({ name, ip }: ServerListEntry): NbtCompound => ({
  type: TAG.Compound,
  value: [
    ['name', { type: TAG.String, value: name }],
    ['ip', { type: TAG.String, value: ip }],
  ],
});

function decode(path: string, bytes: Buffer | null): NbtRoot {
  try {
    return bytes?.length ? readNbt(bytes) : EMPTY_LIST;
  } catch (error) {
    throw unreadable(`${path} is not valid NBT: ${errorText(error)}`);
  }
}

function serversOf(path: string, root: NbtRoot): readonly NbtTag[] {
  const servers = childOf(root.tag, 'servers');
  if (!servers) return [];
  if (servers.type !== TAG.List) throw unreadable(`${path} has a "servers" tag that is not a list`);
  if (servers.value.length && servers.elementType !== TAG.Compound) {
    throw unreadable(`${path} "servers" is not a list of compounds`);
  }
  return servers.value;
}

function withServers({ name, tag }: NbtRoot, servers: readonly NbtTag[]): NbtRoot {
  const list: NbtList = { type: TAG.List, elementType: TAG.Compound, value: servers };
  const at = tag.value.findIndex(([key]) => key === 'servers');
  const value = tag.value.toSpliced(at < 0 ? tag.value.length : at, 1, ['servers', list]);
  return { name, tag: { type: TAG.Compound, value } };
}

/** Adds a server to the multiplayer list of the streamer's Minecraft, unless its address is there. */
export const ensureServerEntry = (
  minecraftDir: string,
  entry: ServerListEntry,
): Promise<{ added: boolean }> =>
  inTurn(minecraftDir, async () => {
    const path = join(minecraftDir, SERVERS_DAT);
    const before = await readIfPresent(path).catch((error) => {
      throw unreadable(fillParams(MINECRAFT_FAILURES.listNotRead, { path, reason: errorText(error) }));
    });
    const root = decode(path, before);
    const servers = serversOf(path, root);
    if (servers.some((server) => hasAddress(server, entry.ip))) return { added: false };
    try {
      const backup = join(minecraftDir, SERVERS_DAT_BACKUP);
      if (before && !(await pathExists(backup))) await writeFileAtomic(backup, before);
      await writeFileAtomic(path, writeNbt(withServers(root, [...servers, newEntry(entry)])));
    } catch (error) {
      throw new CodedError(
        'SERVERS_DAT_WRITE_FAILED',
        fillParams(MINECRAFT_FAILURES.listNotWritten, { path, reason: errorText(error) }),
      );
    }
    return { added: true };
  });
