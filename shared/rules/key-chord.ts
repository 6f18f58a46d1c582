/** A rule's stored keys: lower-cased for pressing, or with their case kept for display. */
export function parseKeys(raw: string | null | undefined, { keepsCase = false } = {}): string[] {
  try {
    const keys: unknown = JSON.parse(raw ?? '');
    return Array.isArray(keys)
      ? keys.map((key) => (keepsCase ? String(key) : String(key).toLowerCase()))
      : [];
  } catch {
    return [];
  }
}
