import { buffer } from 'node:stream/consumers';
import { ZipFile } from 'yazl';

export interface MadeFile {
  name: string;
  content?: string | Buffer;
  /** Its content is where the link leads. */
  link?: boolean;
}

// The writer refuses such names; three letters of the same length take their place until the archive is made.
const CLIMB = '../';
const STAND_IN = 'UP>';

/** An archive as a mod's maker would pack it, or as somebody would who means harm. */
export async function makeZip(files: readonly MadeFile[]): Promise<Buffer> {
  const zip = new ZipFile();
  for (const { name, content = `content of ${name}`, link } of files) {
    const mode = link ? 0o120777 : 0o100644;
    zip.addBuffer(Buffer.from(content), name.replaceAll(CLIMB, STAND_IN), {
      mode,
      compress: content.length > 1000,
    });
  }
  zip.end();
  const bytes = await buffer(zip.outputStream as NodeJS.ReadableStream);
  return Buffer.from(bytes.toString('latin1').replaceAll(STAND_IN, CLIMB), 'latin1');
}
