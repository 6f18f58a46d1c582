/** By this Windows knows that a window belongs to the installed shortcut. */
export const APP_ID = 'example.kelvori.desktop';
