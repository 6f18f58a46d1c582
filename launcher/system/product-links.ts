/** Addresses of the product outside the application. */
export const DISCORD_URL = 'https://chat.kelvori.example/invite';
