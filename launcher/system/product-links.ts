/** Addresses of the product outside the application, and how they are written for people. */
export const WEBSITE_URL = 'https://www.kelvori.example';
export const WEBSITE_HOST = 'Kelvori.example';
export const DISCORD_URL = 'https://chat.kelvori.example/invite';
export const DISCORD_HOST = new URL(DISCORD_URL).host;
