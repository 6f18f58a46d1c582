const MIB = 1024 * 1024;

/** The pictures that can be sent, by extension. */
export const TICKET_IMAGE_TYPES: Readonly<Record<string, string>> = {
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  webp: 'image/webp',
};
export const TICKET_IMAGE_MAX_BYTES = 5 * MIB;
export const TICKET_IMAGE_MAX_COUNT = 5;
/** Of overlays, banners and scares. */
export const PICTURE_MAX_BYTES = 20 * MIB;

export const SOUND_MAX_BYTES = 20 * MIB;
export const AUDIO_MIME_TYPES: Readonly<Record<string, string>> = {
  mp3: 'audio/mpeg',
  wav: 'audio/wav',
  ogg: 'audio/ogg',
  webm: 'audio/webm',
};

/** Undefined for a kind of file that isn't listed. */
export function typeByName(types: Readonly<Record<string, string>>, fileName: string): string | undefined {
  const extension = fileName.slice(fileName.lastIndexOf('.') + 1).toLowerCase();
  return Object.hasOwn(types, extension) ? types[extension] : undefined;
}
