// Written by start/font-widths.test.ts.

// biome-ignore format: a line for each font
export const FONT_WIDTHS: Partial<Record<string, string | number>> = {
  'Lilita One': '.6R7@@M7G1K5LdMP>GHMGKFKJQMJNECOP@COAdQTKULHFORgSNJGG@JD<GF44H4[IFJF>B<IGXJHB',
  'Bangers': '/4H/999/;0I/AZ8D8CBBBD9GE@@?A::EA/5C7NBE<GA@;?<M?=@@@?A::EA/5C7NBE<GA@;?<M?=@',
  'Fredoka One': '34X0==H2@2G2FdLN?NNLHJJLJYPSUPPVT3IPLaVZO^OLWV[kXSPMLGMKBLM33H9`MMLLBEBMP[KML',
};
