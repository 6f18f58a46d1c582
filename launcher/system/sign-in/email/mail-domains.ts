/** Where most people have their mail. The order means nothing. */
export const COMMON_EMAIL_DOMAINS = [
  'gmail.com',
  'googlemail.com',
  'yahoo.com',
  'yahoo.co.uk',
  'yahoo.fr',
  'yahoo.de',
  'yahoo.es',
  'yahoo.it',
  'ymail.com',
  'hotmail.com',
  'hotmail.co.uk',
  'hotmail.fr',
  'hotmail.it',
  'hotmail.de',
  'hotmail.es',
  'outlook.com',
  'outlook.fr',
  'outlook.de',
  'outlook.es',
  'live.com',
  'live.fr',
  'live.co.uk',
  'msn.com',
  'icloud.com',
  'me.com',
  'mac.com',
  'aol.com',
  'proton.me',
  'protonmail.com',
  'gmx.com',
  'gmx.de',
  'gmx.net',
  'web.de',
  'mail.com',
  'email.com',
  'mail.ru',
  'yandex.ru',
  'naver.com',
  'qq.com',
  'comcast.net',
  'orange.fr',
  'free.fr',
  'laposte.net',
] as const;

/** Some of these exist, but hardly anybody means them. */
const TYPOS: Partial<Record<(typeof COMMON_EMAIL_DOMAINS)[number], string>> = {
  'gmail.com': `gmial.com gamil.com gmali.com gmal.com gmil.com gmai.com gmaill.com gmaail.com gmmail.com gnail.com
    gmsil.com gmaik.com gmail.co gmail.cm gmail.om gmail.comm gmail.coom gmail.ccom gmail.cmo gmail.ocm gmail.con
    gmail.vom`,
  'hotmail.com': 'hotmial.com hotmal.com hotmil.com hotmaill.com hotmail.co hotmail.con',
  'hotmail.co.uk': 'hotmaill.co.uk',
  'yahoo.com': 'yaho.com yahooo.com yahoo.co yahoo.con',
  'outlook.com': 'outlok.com outloook.com outlook.con',
  'icloud.com': 'iclod.com icoud.com icloud.con',
};

/**
 * Turns the table round, so that each misspelling leads to the domain it stands for: "gmail.vom"
 * gives "gmail.com". The split takes whole runs of white space because the list for gmail.com
 * wraps over indented lines; a split at single blanks would yield empty keys and keys with a line
 * break. suggestEmailDomain looks up the lower-cased domain here before any other check, so
 * entries must be lower case, and even "gmail.co", whose ending exists, counts as a certain typo.
 */
export const KNOWN_TYPO_DOMAINS: ReadonlyMap<string, string> = new Map(
  Object.entries(TYPOS).flatMap(([domain, typos]) =>
    typos.split(/\s+/).map((typo): [string, string] => [typo, domain]),
  ),
);
