// Written by start/font-widths.test.ts.

// biome-ignore format: a line for each font
export const FONT_WIDTHS: Partial<Record<string, string | number>> = {
  'Lilita One': '.6R7@@M7G1K5LdMP>GHMGKFKJQMJNECOP@COAdQTKULHFORgSNJb   GG@JD<GF44H4[IFJF>B<IGXJHBZ   ',
  'Bangers': '/4H/999/;0I/AZ8D8CBBBD9GE@@?A::EA/5C7NBE<GA@;?<M?=@J@@;@@?A::EA/5C7NBE<GA@;?<M?=@J@@;',
  'Fredoka One': '34X0==H2@2G2FdLN?NNLHJJLJYPSUPPVT3IPLaVZO^OLWV[kXSPr   MLGMKBLM33H9`MMLLBEBMP[KMLg   ',
};
