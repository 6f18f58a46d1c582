// Written by start/font-widths.test.ts.

// biome-ignore format: a line for each font
export const FONT_WIDTHS: Partial<Record<string, string | number>> = {
  'Luckiest Guy': '/5O1==B1=1F3JZ=O=FHHHKFKJOMGLDEOO6FNB[UPMTMHIONdLNEaO  ',
  'Bangers': '/4H/999/;0I/AZ8D8CBBBD9GE@@?A::EA/5C7NBE<GA@;?<M?=@J@@;',
  'Titan One': '19Z4BBI6I6?6MgIVBNNNNRHQRWUQWNLSW;?UIbWYUXVQQVWlVTOmX  ',
  'Lilita One': '.6R7@@M7G1K5LdMP>GHMGKFKJQMJNECOP@COAdQTKULHFORgSNJb   ',
  'Fredoka One': '34X0==H2@2G2FdLN?NNLHJJLJYPSUPPVT3IPLaVZO^OLWV[kXSPr   ',
  'Chewy': '22T,44C-B.=.EOCN4FEHGHGLGJDCIC>GH:@GEXOGDHF;<LDPDA@_   ',
  'Rubik Mono One': '`````````````````````````````````````````````````````` ',
  'Impact': 0.5,
  'Arial Black': 0.68,
};
