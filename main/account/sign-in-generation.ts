/**
 * Numbers the sign-ins. Whatever was asked in one of them counts for nothing in the next, nor after a log-out.
 */
export function createSignInGeneration() {
  let present = 0;
  return {
    /** Somebody else, or nobody, is signed in from now on. */
    grow(): void {
      present += 1;
    },
    /** Taken before a wait; tells afterwards whether the same sign-in still holds. */
    mark(): () => boolean {
      const mine = present;
      return () => mine === present;
    },
  };
}

export type SignInGeneration = ReturnType<typeof createSignInGeneration>;
