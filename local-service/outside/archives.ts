/*
 * Builds ZIP and gzipped tar archives in memory, writing their headers by hand. `zip` lays out its
 * fields through `record`, and `tarGz` fills blocks of 512 bytes; both take a file's mode from
 * `modeOf`. Dates are constants, so they don't depend on when an archive is made.
 */
import { crc32, gzipSync } from 'node:zlib';

export interface ArchiveFile {
  name: string;
  content: string | Uint8Array;
  /** Runs as a program. */
  program?: boolean;
  /** A symbolic link to its content. */
  link?: boolean;
}

/**
 * A link wins over a program. The leading digits give the file type, the last three the
 * permissions.
 */
const modeOf = ({ program, link }: ArchiveFile) => (link ? 0o120777 : program ? 0o100755 : 0o100644);

function record(
  size: number,
  fields: readonly (readonly [at: number, bytes: 2 | 4, value: number])[],
): Buffer {
  // The buffer starts zeroed, so fields that aren't listed are zero.
  const buffer = Buffer.alloc(size);
  for (const [at, bytes, value] of fields) {
    // The 4-byte branch needs `>>> 0`: 0o100644 shifted by 16 is negative as a signed number, and
    // the write would throw.
    if (bytes === 2) buffer.writeUInt16LE(value, at);
    else buffer.writeUInt32LE(value >>> 0, at);
  }
  return buffer;
}

/** A ZIP with its files as they are. Names aren't checked: some archives are meant to be bad. */
export function zip(files: readonly ArchiveFile[]): Buffer {
  const locals: Buffer[] = [];
  const directory: Buffer[] = [];
  let offset = 0;
  for (const file of files) {
    const name = Buffer.from(file.name);
    const content = Buffer.from(file.content);
    // Content is stored uncompressed, so both sizes are the same.
    const common = [crc32(content), content.length, content.length] as const;
    const local = record(30, [
      [0, 4, 0x04034b50],
      [4, 2, 20],
      [6, 2, 0x0800],
      [12, 2, 0x5a21],
      [14, 4, common[0]],
      [18, 4, common[1]],
      [22, 4, common[2]],
      [26, 2, name.length],
    ]);
    const entry = record(46, [
      [0, 4, 0x02014b50],
      [4, 2, (3 << 8) | 20],
      [6, 2, 20],
      [8, 2, 0x0800],
      [14, 2, 0x5a21],
      [16, 4, common[0]],
      [20, 4, common[1]],
      [24, 4, common[2]],
      [28, 2, name.length],
      [38, 4, modeOf(file) << 16],
      [42, 4, offset],
    ]);
    locals.push(local, name, content);
    directory.push(entry, name);
    // Advanced only after the entry has noted where its own local header starts. A 5-byte name
    // with 10 bytes of content moves it by 30 + 5 + 10 = 45.
    offset += local.length + name.length + content.length;
  }
  const size = directory.reduce((sum, part) => sum + part.length, 0);
  // By now `offset` is the length of all local parts, which is where the directory begins.
  const end = record(22, [
    [0, 4, 0x06054b50],
    [8, 2, files.length],
    [10, 2, files.length],
    [12, 4, size],
    [16, 4, offset],
  ]);
  return Buffer.concat([...locals, ...directory, end]);
}

export function tarGz(files: readonly ArchiveFile[]): Buffer {
  const blocks = files.flatMap((file) => {
    // A link has no data of its own; its target goes into the header at 157.
    const content = file.link ? Buffer.alloc(0) : Buffer.from(file.content);
    const header = Buffer.alloc(512);
    // Leaves room for the closing zero byte: 0o644 in a field of 8 becomes "0000644".
    const octal = (value: number, length: number) => value.toString(8).padStart(length - 1, '0');
    header.write(file.name, 0, 100);
    header.write(octal(modeOf(file) & 0o777, 8), 100);
    header.write(octal(0, 8), 108);
    header.write(octal(0, 8), 116);
    header.write(octal(content.length, 12), 124);
    header.write(octal(1_767_225_600, 12), 136);
    // The checksum is summed with its own field filled with spaces, so they must be there before
    // the sum.
    header.write(' '.repeat(8), 148);
    header.write(file.link ? '2' : '0', 156);
    if (file.link) header.write(String(file.content), 157, 100);
    header.write('ustar\x0000', 257, 'latin1');
    header.write(
      `${octal(
        header.reduce((sum, byte) => sum + byte, 0),
        7,
      )}\0 `,
      148,
    );
    // The outer remainder matters for full blocks: 10 bytes get 502 of padding, 512 get none.
    return [header, content, Buffer.alloc((512 - (content.length % 512)) % 512)];
  });
  // Two zeroed blocks mark the end of a tar.
  return gzipSync(Buffer.concat([...blocks, Buffer.alloc(1024)]));
}
