/** A Windows library as far as its version goes: headers, one resource section, and one string in it. */
export function windowsLibrary(productVersion: string, { bits = 64 } = {}): Buffer {
  const isWide = bits === 64;
  const text = (value: string) => Buffer.from(`${value}\0`, 'utf16le');
  const key = text('ProductVersion');
  // The value starts at a multiple of four bytes. The key takes 30 bytes with its terminator, so
  // two are added and the value starts at 32.
  const version = Buffer.concat([key, Buffer.alloc((4 - (key.length % 4)) % 4), text(productVersion)]);
  const [peAt, optionalBytes, resourcesAt] = [128, isWide ? 240 : 224, 1024];

  const file = Buffer.alloc(resourcesAt);
  file.write('MZ');
  file.writeUInt32LE(peAt, 60);
  file.write('PE\0\0', peAt, 'latin1');
  file.writeUInt16LE(2, peAt + 6);
  file.writeUInt16LE(optionalBytes, peAt + 20);
  file.writeUInt16LE(isWide ? 0x20b : 0x10b, peAt + 24);
  // The resource directory is the third entry, at eight bytes each, hence the 16. For 64 bits that
  // makes 128 + 24 + 112 + 16 = 280.
  const resourceEntry = peAt + 24 + (isWide ? 112 : 96) + 16;
  file.writeUInt32LE(0x5000, resourceEntry);
  file.writeUInt32LE(version.length, resourceEntry + 4);
  const sections = peAt + 24 + optionalBytes;
  file.write('.text', sections);
  // A section header takes 40 bytes, so this is the second one.
  file.write('.rsrc', sections + 40);
  file.writeUInt32LE(version.length, sections + 40 + 16);
  file.writeUInt32LE(resourcesAt, sections + 40 + 20);
  return Buffer.concat([file, version]);
}
