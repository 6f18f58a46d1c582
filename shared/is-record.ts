export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const recordOrEmpty = (value: unknown): Record<string, unknown> => (isRecord(value) ? value : {});

export const listOrEmpty = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);
