/*
 * Lists, uploads and deletes the user's sounds through the service. The requests that alter the
 * library also pass through a step that can make the live session reload it.
 */
import type { audioRows } from '#shared/channels/audio.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import type { ApiResult } from '#shared/result.ts';
import { mayBeStored } from '../service/may-be-stored.ts';
import type { ServiceClient } from '../service/service-client.ts';
import type { Uploads } from '../service/uploads/uploads.ts';
import { confirmed, member } from '../service/with-members.ts';

interface Operations {
  service: Pick<ServiceClient, 'get' | 'del'>;
  uploads: Pick<Uploads, 'pickSound' | 'sendSound'>;
  /** Reloads the library in the live session. */
  refreshLiveSounds(): void;
}

export function audioChannels({
  service,
  uploads,
  refreshLiveSounds,
}: Operations): HandlersOf<typeof audioRows> {
  // Hands the answer on untouched, so it can wrap a request inside member or confirmed. The reload
  // depends on mayBeStored, not on the answer being a success.
  const changed = <T>(answer: ApiResult<T>): ApiResult<T> => {
    if (mayBeStored(answer)) refreshLiveSounds();
    return answer;
  };
  return {
    GET_USER_AUDIO: async () =>
      member('uploads', await service.get<{ uploads: AudioUpload[] }>('/api/audio')),
    PICK_AND_UPLOAD_AUDIO: async () => member('upload', changed(await uploads.pickSound())),
    UPLOAD_AUDIO_FILE: async (file) => member('upload', changed(await uploads.sendSound(file))),
    // Encoding keeps the id within one path segment: 'a/b' becomes 'a%2Fb'.
    DELETE_AUDIO: async (id) => confirmed(changed(await service.del(`/api/audio/${encodeURIComponent(id)}`))),
  };
}
