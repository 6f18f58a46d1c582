export const steamLaunchUrl = (steamAppId: string): string => `steam://run/${steamAppId}`;
