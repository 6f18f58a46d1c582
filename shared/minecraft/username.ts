const USERNAME_RE = /^[A-Za-z0-9_]{1,16}$/;

/** A name that Minecraft allows, and so one that is safe in a console command. */
export const isMcUsername = (name: string): boolean => USERNAME_RE.test(name);
