import { buffer } from 'node:stream/consumers';
import { ZipFile } from 'yazl';

export interface MadeFile {
  name: string;
  content?: string | Buffer;
  /** Its content is where the link leads. */
  link?: boolean;
}

// The writer refuses names that climb; others of the same length take their place until the archive is made.
const standInFor = (name: string): string => name.replaceAll('../', 'UP>');

/** An archive as a mod's maker would pack it, or as somebody would who means harm. */
export async function makeZip(files: readonly MadeFile[]): Promise<Buffer> {
  const zip = new ZipFile();
  for (const { name, content = `content of ${name}`, link } of files) {
    const mode = link ? 0o120777 : 0o100644;
    zip.addBuffer(Buffer.from(content), standInFor(name), {
      mode,
      compress: content.length > 1000,
    });
  }
  zip.end();
  const bytes = await buffer(zip.outputStream as NodeJS.ReadableStream);
  for (const { name } of files) {
    const standIn = standInFor(name);
    if (standIn === name) continue;
    for (let at = bytes.indexOf(standIn); at >= 0; at = bytes.indexOf(standIn, at)) bytes.write(name, at);
  }
  return bytes;
}
