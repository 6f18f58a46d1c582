import { PRODUCT_DOMAIN, productHost } from '#shared/product-hosts.mjs';

/** The product's external URLs, and their display forms. */
export const WEBSITE_URL = productHost('www');
export const WEBSITE_HOST = PRODUCT_DOMAIN.replace(/^./, (first) => first.toUpperCase());
export const DISCORD_URL = `${productHost('chat')}/invite`;
export const DISCORD_HOST = new URL(DISCORD_URL).host;

const LOOPBACK = ['http://127.0.0.1:*', 'http://localhost:*'];
const FILE_STORAGE = [productHost('*'), ...LOOPBACK];
/** The web-font service, and its stand-in on this machine. */
const FONT_HOSTS = `${productHost('fonts')} http://127.0.0.1:*`;
/** Hosts of viewers' and streamers' avatars. */
const IMAGE_HOSTS = [
  'https://*.tiktokcdn.com',
  'https://*.tiktokcdn-us.com',
  'https://*.tiktokcdn-eu.com',
  'https://*.googleusercontent.com',
  'https://*.ggpht.com',
  'https://cdn.discordapp.com',
];

/** What the window may load, and from where. The build writes it into the page. */
export const CONTENT_POLICY = [
  "default-src 'self'",
  "script-src 'self'",
  `style-src 'self' 'unsafe-inline' ${FONT_HOSTS}`,
  `font-src 'self' data: ${FONT_HOSTS}`,
  `img-src 'self' data: ${[...FILE_STORAGE, ...IMAGE_HOSTS].join(' ')}`,
  `media-src 'self' data: ${FILE_STORAGE.join(' ')}`,
].join('; ');
