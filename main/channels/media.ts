import type { mediaRows } from '#shared/channels/media.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { Uploads } from '../service/uploads/uploads.ts';

export const mediaChannels = ({
  uploads,
}: {
  uploads: Pick<Uploads, 'pickMediaImage' | 'deleteMediaImage'>;
}): HandlersOf<typeof mediaRows> => ({
  PICK_IMAGE: (bucket) => uploads.pickMediaImage(bucket ?? 'media'),
  DELETE_IMAGE: uploads.deleteMediaImage,
});
