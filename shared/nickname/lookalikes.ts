/** The letter styles of the mathematical block, in its order; each begins where the one before it ends. */
const MATH_STYLES = 13;
/**
 * The mathematical bold capital A. Thirteen styles of 52 letters each fill the code points from
 * here up to, but not including, 0x1d6a4.
 */
const FIRST_MATH_STYLE = 0x1d400;

/**
 * Within a style the 26 capitals come first and the 26 small letters follow. The second style
 * starts at 0x1d434, so 0x1d44f lies 27 places in: past the capitals and one further, which makes
 * it a small b. Some places are unassigned, such as 0x1d455, where the small italic h would be;
 * that letter is 210E in the table of letterlike signs.
 */
export const MATH_ALPHA_RANGES = Array.from({ length: MATH_STYLES }, (_, style) => ({
  start: FIRST_MATH_STYLE + style * 52,
  upper: 26,
  lower: 26,
}));

/** Reads tables in which every letter or digit is followed by the code points that are drawn like it. */
function readTables(...tables: string[]): ReadonlyMap<number, string> {
  // Keyed by the code point of the drawn sign, so a name can be looked up character by character.
  // Several signs may lead to one letter, but a sign leads to one letter only: if it is listed
  // twice, the later entry wins.
  const map = new Map<number, string>();
  // Carries over from word to word, across line breaks and even into the next table. A table must
  // therefore begin with its letter, or its first signs would go to the last letter of the table
  // before it.
  let plain = '';
  // The space between tables keeps the last code of one apart from the first letter of the next.
  // Since any run of white space separates words, the line breaks and double spaces in the tables
  // are there for the reader alone. Trimming prevents an empty first word, which would be stored
  // under NaN.
  for (const word of tables.join(' ').trim().split(/\s+/)) {
    // Length alone tells the two kinds of word apart, so '3' is the digit to write and '0417' a
    // hexadecimal code point. From 'A 212B  B 212C' come 0x212b for A and 0x212c for B.
    if (word.length === 1) plain = word;
    else map.set(Number.parseInt(word, 16), plain);
  }
  return map;
}

/** Among them the letters that the mathematical styles leave out, because they had a place already. */
export const LETTERLIKE_MAP = readTables(`
  A 212B  B 212C  C 2102 212D  D 2145  d 2146  E 2130  e 212F 2147  F 2131 2132  G 2141  g 210A
  H 210B 210C 210D  h 210E  I 2110 2111  i 2139 2148  j 2149  K 212A  L 2112 2142 2143  l 2113  M 2133
  N 2115  O 2126  o 2134  P 2118 2119  Q 211A  R 211B 211C 211D  Y 2144  Z 2124 2128
`);

/**
 * Signs are matched by their look and not by their sound: the Cyrillic 0420 is an R when spoken,
 * but stands under P here. The Cyrillic letters 0441 043E 0440 thus read as 'cop'. Capitals and
 * small letters have entries of their own, so case survives. The group names don't reach the map;
 * only the order of the groups matters, should two of them list the same sign.
 */
const LOOKALIKES = {
  frequentSubstitutes: `
    b 026E  B 0E3F 20BF A303  e A35F  E 4E47  F 20A3  i A024  L 013F 3125 A492  o A0A6  O 262F`,
  greek: `
    a 03B1  A 0391 0394  b 03B2  B 0392  c 03F2  C 03F9  d 03B4  e 03B5  E 0395 039E 03A3  f 03DD
    F 03DC  H 0397  i 03B9  I 0399  j 03F3  J 037F  k 03BA  K 039A  l 03BB  M 039C  n 03B7 03C0
    N 039D 03A0  o 03BF  O 0398 039F 03A6 03A9  p 03C1  P 03A1  r 0393  s 03C3  t 03C4  T 03A4
    u 00B5 03BC 03C5  v 03BD  w 03C9  x 03C7  X 03A7  Y 03A5  Z 0396`,
  cyrillic: `
    3 0417 0437  a 0430  A 0410  b 0432  B 0412  c 0441  C 0421  e 0435 0454  E 0415  h 04BB
    H 041D 04BA  i 0456 0457  I 0406 04C0  j 0458  J 0408  k 043A  K 041A  M 041C  o 043E  O 041E
    p 0440  P 0420  q 051B  Q 051A  s 0455  S 0405  T 0422  w 0461 051D  W 0460 051C  x 0445  X 0425
    y 0443 04AF  Y 0423 04AE`,
  cherokee: `
    A 13AA  B 13E2  C 13DC  D 13A0  E 13AC  G 13BD  H 13BB  I 13A5  J 13AB  K 13D9 13E3  L 13CB 13DF
    M 13B7  O 13E6  P 13C3  R 13A1 13D2  S 13B1 13DA  T 13A2  V 13D4 13F4  W 13B3 13EB  Y 13A9  Z 13C0`,
  canadianSyllabics: `
    b 15B4  B 15B7 15F7  D 1455  E 15F4  L 14AA  O 15DD  R 1587  V 142F`,
  georgian: `
    b 10D1 10E5  c 10EA  d 10D3  e 10D4  m 10DB  n 10DC  o 10DD  r 10E0  s 10E1  t 10E2`,
  armenian: `
    I 053B  o 0585  O 0555  R 0550  S 054D  T 054F  U 0548  X 053D`,
  chinese: `
    B 4E43  C 531A  I 4E28 5DE5  J 5200  O 53E3  P 5C38  T 5341`,
  latinWithStrokes: `
    A 023A  b 0180 0183  B 0181 0182 0243  c 0188 023C  C 0187 023B  d 00F0 0111 018C
    D 00D0 0110 0189 018A 018B  e 0247  E 0190 0246  f 0192  F 0191  g 01E5  G 0193 01E4  h 0127  H 0126
    i 0131  I 0196 0197  j 0237 0249  J 0248  k 0138 0199  K 0198  l 0142 019A  L 0141 023D  n 014B 019E
    N 014A 019D  o 00F8 0153 01A1  O 00D8 0152 019F 01A0  p 00FE 01A5  P 00DE 01A4  r 024D  R 024C
    t 0167 01AB 01AD  T 0166 01AC 01AE 023E  u 01B0  U 01AF 0244  V 01B2  y 01B4 024F  Y 01B3 024E
    z 01B6  Z 01B5`,
  latinExtendedCAndD: `
    a 2C65  f A799  F A798  h 2C68  H 2C67  k 2C6A A741  K 2C69 A740  l 2C61  L 2C60 2C62  M 2C6E
    p A751  P 2C63 A750  q A757  Q A756  R 2C64  t 2C66  v A75F  V A75E  w 2C73  W 2C72  z 2C6C  Z 2C6B`,
  phonetic: `
    a 0250 0251 0252  b 0253  B 0299  c 0254 0255  d 0256 0257  e 025B 025C  g 0260 0261  G 0262
    h 0265 0266  H 029C  i 0268  I 026A  j 025F  l 026B 026C 026D  L 029F  m 026F 0270 0271  n 0272 0273
    N 0274  o 0275 0276  r 0279 027A 027B 027C 027D 027E  R 0280  s 0282 0283  t 0287 0288  u 028A
    v 028B 028C  w 028D  y 028E  z 0290 0291 0292 0293`,
  modifierLetters: `
    g 02E0  h 02B0 02B1  j 02B2  l 02E1  r 02B3  s 02E2  w 02B7  x 02E3  y 02B8`,
  smallCapitals: `
    A 1D00  B 1D03  C 1D04  D 1D05  e 1D08  E 1D07  i 1D09  J 1D0A  K 1D0B  L 1D0C  M 1D0D  N 1D0E
    O 1D0F 1D10  P 1D18  R 1D19 1D1A  T 1D1B  U 1D1C  V 1D20  W 1D21  Z 1D22`,
  raisedCapitals: `
    A 1D2C  B 1D2E  D 1D30  E 1D31  G 1D33  H 1D34  I 1D35  J 1D36  K 1D37  L 1D38  M 1D39  N 1D3A
    O 1D3C  P 1D3E  R 1D3F  T 1D40  U 1D41  W 1D42`,
  raisedSmallLetters: `
    a 1D43  b 1D47  d 1D48  e 1D49  g 1D4D  k 1D4F  m 1D50  o 1D52  p 1D56  t 1D57  u 1D58  v 1D5B`,
  superscriptsAndSubscripts: `
    a 2090  e 2091  h 2095  i 2071  k 2096  l 2097  m 2098  n 207F 2099  o 2092  p 209A  s 209B  t 209C
    x 2093`,
  symbols: `
    A 2206 25B2  c 00A2  d 2202  E 20AC  L 00A3  n 2229  N 2116  O 2205  t 2020  u 222A  V 2207 25BC
    Y 00A5`,
  raisedAndLoweredDigits: `
    0 2070 2080  1 00B9 2081  2 00B2 2082  3 00B3 2083  4 2074 2084  5 2075 2085  6 2076 2086
    7 2077 2087  8 2078 2088  9 2079 2089`,
  fullwidthDigits: `
    0 FF10  1 FF11  2 FF12  3 FF13  4 FF14  5 FF15  6 FF16  7 FF17  8 FF18  9 FF19`,
};

/** Letters of other scripts and signs that compatibility decomposition doesn't turn into Latin. */
export const LOOKALIKE_MAP = readTables(...Object.values(LOOKALIKES));
