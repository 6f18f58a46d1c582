/** What can cross between the two processes: plain data, copied. Records are `type`s, not `interface`s. */
export type Plain =
  | undefined
  | null
  | boolean
  | number
  | string
  | Uint8Array
  | readonly Plain[]
  | { readonly [key: string]: Plain };
