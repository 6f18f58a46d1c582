import { z } from 'zod';
import type { AudioUpload } from '../games/catalogue.ts';
import type { IpcResult } from '../result.ts';
import { answers, request, unchecked } from './row.ts';

const upload = answers<IpcResult<AudioUpload>>();

export const audioRows = {
  GET_USER_AUDIO: request('audio:get', 'getUserAudio', [], answers<IpcResult<AudioUpload[]>>()),
  PICK_AND_UPLOAD_AUDIO: request('audio:pick-and-upload', 'pickAndUploadAudio', [], upload),
  UPLOAD_AUDIO_FILE: request(
    'audio:upload-file',
    'uploadAudioFile',
    [unchecked<{ fileName: string; bytes: Uint8Array }>()],
    upload,
  ),
  DELETE_AUDIO: request('audio:delete', 'deleteAudio', [z.string()], answers<IpcResult<{ success: true }>>()),
};
