/** A link without its scheme and its secret, which is the last part of its path. */
export const maskLink = (link: string): string =>
  link.replace(/^\w+:\/\//, '').replace(/[^/]*$/, '•'.repeat(10));
