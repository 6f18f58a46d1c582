import { claimInstance } from '#runtime/chromium/single-instance.ts';

// Ends with 0 when another process holds the data folder.
const [userData = '', ...args] = process.argv.slice(2);
process.exit((await claimInstance(userData, args, () => {})) ? 1 : 0);
