/*
 * Pins down how typed email addresses are checked: the distance between two texts, the domain that
 * is suggested for a likely typo, the ending that doesn't exist, and its readable form. The tables
 * of domains are tested against the distance function too, so both have to agree.
 */
import { expect, test } from 'vitest';
import { editDistance } from './edit-distance.ts';
import { suggestEmailDomain, unknownEmailTld } from './email-domain.ts';
import { COMMON_EMAIL_DOMAINS, KNOWN_TYPO_DOMAINS } from './mail-domains.ts';
import { readableEnding } from './readable-ending.ts';

// A swap of neighbours counts as one slip, as in the first row. Swapped letters can't be edited
// further, so "ca" to "abc" takes 3, not the 2 of swapping and then putting a "b" between.
test.each([
  ['ab', 'ba', 1],
  ['ca', 'abc', 3],
  ['', 'abc', 3],
  ['same', 'same', 0],
])('from "%s" to "%s" it takes %i slips', (a, b, slips) => expect(editDistance(a, b)).toBe(slips));

test('every known typo is one slip away from a common domain', () => {
  // The exact sizes are fixed, so a change to either table needs a change here.
  expect(COMMON_EMAIL_DOMAINS).toHaveLength(43);
  expect(KNOWN_TYPO_DOMAINS.size).toBe(39);
  for (const [typo, meant] of KNOWN_TYPO_DOMAINS) {
    // The typo is part of the compared value, so a failure names the entry.
    expect([typo, editDistance(typo, meant)]).toEqual([typo, 1]);
    expect(COMMON_EMAIL_DOMAINS).toContain(meant);
    expect(COMMON_EMAIL_DOMAINS).not.toContain(typo);
  }
});

const certain = (email: string, domain: string) => ({ email, domain, certain: true });

// The first row shows that outer spaces go and the domain is lowered, while the part before the @
// keeps its capitals. Null means that nothing is suggested.
test.each([
  [' Mira.P@GMIAL.com ', certain('Mira.P@gmail.com', 'gmail.com')],
  ['mira@gmail.co', certain('mira@gmail.com', 'gmail.com')],
  ['mira@club.ogr', certain('mira@club.org', 'club.org')],
  ['mira@hotmaik.com', { ...certain('mira@hotmail.com', 'hotmail.com'), certain: false }],
  // Two endings are one slip away.
  ['mira@club.xe', null],
  // Two mail services are.
  ['mira@amail.com', null],
  // Too short to guess.
  ['mira@ge.com', null],
  ['mira@gmail.com', null],
  ['mira@com', null],
  ['@gmial.com', null],
  ['mira@', null],
])('for "%s" it suggests %o', (email, suggestion) => expect(suggestEmailDomain(email)).toEqual(suggestion));

// An empty string is a result of its own: after a final dot the ending is empty and doesn't exist.
// Null stands for a known ending, or for a text without an @.
test.each([
  ['mira@example.com', null],
  ['mira@пример.рф', null],
  ['mira@example.nosuchending', 'nosuchending'],
  ['mira@пример.нет', 'нет'],
  ['mira@localhost', 'localhost'],
  ['mira@example.com.', ''],
  ['mira@exa mple.com', 'com'],
  ['mira', null],
])('the ending of "%s" that doesn’t exist is %o', (email, ending) =>
  expect(unknownEmailTld(email)).toBe(ending),
);

test('an ending that the browser has made ASCII is shown in its own script', () => {
  for (const ending of ['нет', 'сайты', '한국어', 'bücher', '例え', 'ünïversität-ö']) {
    const ascii = new URL(`http://${ending}`).hostname;
    // The prefix check proves that the URL parser did encode the ending, so the second value
    // really tests the decoding.
    expect([ascii.slice(0, 4), readableEnding(ascii)]).toEqual(['xn--', ending]);
  }
  // Malformed input only has to come through without an exception; what is returned for it is left
  // open.
  for (const ending of ['nosuch', '', 'xn--', 'xn--é', 'xn--99999999']) {
    expect(() => readableEnding(ending)).not.toThrow();
  }
});
