/** Counts the sign-ins, so that results requested during an earlier one are ignored. */
export function createSignInGeneration() {
  let present = 0;
  return {
    /** Call it when another account, or none, is signed in. */
    grow(): void {
      present += 1;
    },
    /** Call it before an await. The returned function tells whether the same sign-in is still current. */
    mark(): () => boolean {
      const mine = present;
      return () => mine === present;
    },
  };
}

export type SignInGeneration = ReturnType<typeof createSignInGeneration>;
