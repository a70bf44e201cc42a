import { crc32, deflateRawSync } from 'node:zlib';

/** Packs files, each given as `[path, bytes]`, into one zip. */
export function zip(files) {
  const parts = [];
  const directory = [];
  let offset = 0;
  for (const [path, bytes] of files) {
    const name = Buffer.from(path);
    const packed = deflateRawSync(bytes, { level: 9 });
    const about = Buffer.concat([
      numbers(2, 20, 0x800, 8, 0, 0x21), // version 2.0, names in UTF-8, deflated, at midnight on the first day of 1980
      numbers(4, crc32(bytes), packed.length, bytes.length),
      numbers(2, name.length, 0),
    ]);
    const file = Buffer.concat([numbers(4, 0x04034b50), about, name, packed]);
    parts.push(file);
    directory.push(numbers(4, 0x02014b50), numbers(2, 20), about, numbers(2, 0, 0, 0), numbers(4, 0, offset), name);
    offset += file.length;
  }
  const list = Buffer.concat(directory);
  const end = [numbers(4, 0x06054b50), numbers(2, 0, 0, files.length, files.length), numbers(4, list.length, offset)];
  return Buffer.concat([...parts, list, ...end, numbers(2, 0)]);
}

/** Numbers of so many bytes each, the lowest byte first. */
function numbers(size, ...values) {
  const bytes = Buffer.alloc(size * values.length);
  for (const [i, value] of values.entries()) bytes.writeUIntLE(value, i * size, size);
  return bytes;
}
