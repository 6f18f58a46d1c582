import { createContext, use } from 'react';

/** What the kit needs from the application. `system/` provides it once, so no page passes it. */
export interface KitHost {
  /** Resolves to whether the text reached the clipboard. */
  copyText(text: string): Promise<boolean>;
  /** Formats a thrown value for a support request. */
  describeError(error: unknown): { line: string; requestId?: string | null };
}

export const KitHostContext = createContext<KitHost>({
  copyText: async () => false,
  describeError: (error) => ({ line: String(error) }),
});

export const useKitHost = (): KitHost => use(KitHostContext);
