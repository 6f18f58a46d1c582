/** Where the product's own services are. Each has a host below this domain; a build for another one changes it here. */
export const PRODUCT_DOMAIN = 'kelvori.example';

/** @param {string} name */
export const productHost = (name) => `https://${name}.${PRODUCT_DOMAIN}`;
