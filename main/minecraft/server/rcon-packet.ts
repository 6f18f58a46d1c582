import { CodedError } from '#shared/result.ts';

export const PACKET_TYPE_AUTH = 3;
/** From the server it is the answer to an authentication. */
export const PACKET_TYPE_EXEC = 2;
export const PACKET_TYPE_RESPONSE = 0;

const LENGTH_BYTES = 4;
const BODY_OFFSET = 12;
/** Id, type and two closing zeros. */
const MIN_PACKET_LENGTH = 10;
const MAX_PACKET_LENGTH = 1024 * 1024;
/** A Minecraft server drops the connection at a packet of more than 1460 bytes. */
export const MAX_COMMAND_BYTES = 1460 - LENGTH_BYTES - MIN_PACKET_LENGTH;

export class RconError extends CodedError {
  override readonly name = 'RconError';
}

/** The body stays bytes: a long reply may be split inside a character. */
export type RconPacket = { id: number; type: number; body: Buffer };

export function encodePacket(id: number, type: number, text: string): Buffer {
  const body = Buffer.from(text);
  const packet = Buffer.alloc(LENGTH_BYTES + MIN_PACKET_LENGTH + body.length);
  packet.writeInt32LE(MIN_PACKET_LENGTH + body.length, 0);
  packet.writeInt32LE(id, 4);
  packet.writeInt32LE(type, 8);
  body.copy(packet, BODY_OFFSET);
  return packet;
}

/** The whole packets among the received bytes, and what is left for the next read. */
export function decodePackets(received: Buffer): { packets: RconPacket[]; rest: Buffer } {
  const packets: RconPacket[] = [];
  let rest = received;
  while (rest.length >= LENGTH_BYTES) {
    const length = rest.readInt32LE(0);
    if (length < MIN_PACKET_LENGTH || length > MAX_PACKET_LENGTH) {
      throw new RconError('RCON_PROTOCOL', `Invalid RCON packet length ${length}`);
    }
    const end = LENGTH_BYTES + length;
    if (rest.length < end) break;
    packets.push({
      id: rest.readInt32LE(4),
      type: rest.readInt32LE(8),
      body: rest.subarray(BODY_OFFSET, end - 2),
    });
    rest = rest.subarray(end);
  }
  return { packets, rest };
}
