import { z } from 'zod';
import type { IpcResult } from '../result.ts';
import { answers, request, unchecked } from './row.ts';

export const mediaRows = {
  /** Where the service keeps the picture: "media" unless it is said. */
  PICK_IMAGE: request(
    'media:pick-image',
    'pickImage',
    [z.string().nullish()],
    answers<IpcResult<{ url: string }>>(),
  ),
  DELETE_IMAGE: request(
    'media:delete-image',
    'deleteImage',
    [unchecked<string>()],
    answers<IpcResult<{ success: true }>>(),
  ),
};
