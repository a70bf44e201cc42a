// Prints messages.proto as TypeScript: each message as an interface and the table of its fields.
// It reads only as much of the language as that file uses.
import { readFileSync } from 'node:fs';

const source = readFileSync(new URL('messages.proto', import.meta.url), 'utf8');
/**
 * Collected before anything is printed, because a field may name an enum that is declared further
 * down.
 */
const enums = new Set(Array.from(source.matchAll(/^enum (\w+)/gm), ([, name]) => name));
const scalars = { bool: 'boolean', string: 'string', bytes: 'Uint8Array' };
for (const name of ['int32', 'int64', 'uint32', 'uint64', 'double']) scalars[name] = 'number';

/**
 * int32 stays int32, a known enum E becomes enumeration(E), and any other name is taken for a
 * message: part(M).
 */
const kind = (type) => (scalars[type] ? type : enums.has(type) ? `enumeration(${type})` : `part(${type})`);
const doc = (text, indent = '') => (text ? `${indent}/** ${text.trim()} */\n` : '');

function field([, label, key, type, name, number, comment]) {
  const value = scalars[type] ?? type;
  // A key means a map, a label a list. So "repeated string names = 3;" gives "names: string[];"
  // and "names: [3, string, 'list'],".
  const [tsType, codec] = key
    ? [`Map<${scalars[key]}, ${value}>`, `entry(${kind(key)}, ${kind(type)}), 'map'`]
    : label
      ? [`${value}[]`, `${kind(type)}, 'list'`]
      : [value, kind(type)];
  return { type: `${doc(comment, '  ')}  ${name}: ${tsType};\n`, codec: `  ${name}: [${number}, ${codec}],\n` };
}

console.log(`// Made from proto/messages.proto by \`npm run proto\`. Change that file, not this one.
import { bool, bytes, double, entry, enumeration, int32, int64, type Message, message, part, string, uint32, uint64 } from '../codec.ts';`);

for (const [, comment, block, name, body] of source.matchAll(/((?:^\/\/.*\n)*)^(enum|message) (\w+) \{([^}]*)\}/gm)) {
  const intro = `\n${doc(comment.replace(/^\/\/ ?/gm, '').replaceAll('\n', ' '))}`;
  if (block === 'enum') {
    console.log(`${intro}export enum ${name} {${body.replaceAll(';', ',')}}`);
    continue;
  }
  const lines = body.split('\n').filter(Boolean);
  // A line that doesn't fit the pattern gives null, which field can't take apart, so the run fails
  // and no field is silently dropped.
  const fields = lines.map((line) =>
    field(line.match(/^ {2}(repeated )?(?:map<(\w+), )?(\w+)>? (\w+) = (\d+);(?: \/\/(.*))?$/)),
  );
  console.log(`${intro}export interface ${name} extends Message {\n${fields.map((f) => f.type).join('')}}`);
  // Printed in the order of the source. part(M) is evaluated when the module loads, so M must be
  // declared above the messages that contain it.
  console.log(`export const ${name} = message<${name}>({\n${fields.map((f) => f.codec).join('')}});`);
}
