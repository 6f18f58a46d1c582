import { cutUnits } from '#shared/text.ts';

const PREVIEW_LENGTH = 200;

/** The first paragraph of a release's notes. */
export function bodyPreview(body = ''): string {
  const [paragraph = ''] = body.trim().split(/\r?\n\s*\n/);
  const preview = cutUnits(paragraph.replace(/^#+\s*/, ''), PREVIEW_LENGTH);
  return preview && body.length > PREVIEW_LENGTH ? `${preview}…` : preview;
}
