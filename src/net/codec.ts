// biome-ignore-all lint/suspicious/noExplicitAny: the generated interfaces hold the types of all fields

/**
 * A message of the table protocol, encoded as protocol buffers: plain fields, all of them always there. 64-bit integers
 * are numbers, exact up to 2^53; ids and times stay far below.
 */
export interface Message {
  toBuffer(): Uint8Array<ArrayBuffer>;
}

export interface MessageType<T extends Message> {
  /** Fields that are not given get their default: 0, false, an empty text, list or message. */
  new (values?: Values<T>): T;
  /** Throws when the bytes are no such message. */
  fromBuffer(bytes: Uint8Array): T;
}

/** Some fields of a message. The messages inside it may be plain objects, too. */
export type Values<T> = T extends Message
  ? { [K in Exclude<keyof T, keyof Message>]?: Values<T[K]> }
  : T extends Map<infer K, infer V>
    ? Iterable<readonly [K, Values<V>]>
    : T extends (infer E)[]
      ? readonly Values<E>[]
      : T;

/** A type of field. Its wire type tells where a value ends: a varint (0), eight bytes (1), or a length and bytes (2). */
type Kind = {
  wire: number;
  create(value?: any): any;
  read(input: Input): any;
  write(value: any): ArrayLike<number>;
};

type Field = [number: number, kind: Kind, many?: 'list' | 'map'];

/** Makes the class of a message from the table of its fields. */
export function message<T extends Message>(fields: Record<Exclude<keyof T, keyof Message>, Field>): MessageType<T> {
  const table = Object.entries<Field>(fields).map(([name, [number, kind, many]]) => ({ name, number, kind, many }));
  const byNumber = new Map(table.map((field) => [field.number, field]));

  return class Type implements Message {
    [name: string]: any;

    constructor(values: Record<string, any> = {}) {
      for (const { name, kind, many } of table) {
        const items = many && Array.from(values[name] ?? [], (item) => kind.create(item));
        this[name] = many === 'map' ? new Map(items as [unknown, unknown][]) : (items ?? kind.create(values[name]));
      }
    }

    static fromBuffer(bytes: Uint8Array) {
      const values: Record<string, any> = {};
      const input = new Input(bytes);
      while (input.isLeft) {
        const tag = uint32.read(input);
        const field = byNumber.get(tag >>> 3);
        const items = readRecord(input, tag & 7, field?.kind);
        if (field) values[field.name] = field.many ? [...(values[field.name] ?? []), ...items] : items.at(-1);
      }
      return new Type(values);
    }

    toBuffer() {
      const output: number[] = [];
      const writeRecord = (number: number, wire: number, content: ArrayLike<number>) => {
        output.push(...varint(number * 8 + wire), ...(wire === 2 ? varint(content.length) : []));
        for (let i = 0; i < content.length; i++) output.push(content[i]);
      };
      for (const { name, number, kind, many } of table) {
        const value = this[name];
        if (many && kind.wire === 2) {
          for (const item of value) writeRecord(number, 2, kind.write(item));
        } else {
          // The numbers of a list share one record. What is empty or 0 needs none.
          const content = many ? value.flatMap((item: unknown) => kind.write(item)) : value ? kind.write(value) : [];
          if (content.length) writeRecord(number, many ? 2 : kind.wire, content);
        }
      }
      return Uint8Array.from(output);
    }
  } as unknown as MessageType<T>;
}

/** A number or truth value, made of the lower and the upper 32 bits. */
const integer = (from: (low: number, high: number) => number | boolean): Kind => ({
  wire: 0,
  create: (value = from(0, 0)) => value,
  read(input) {
    let low = 0;
    let high = 0;
    for (let shift = 0; shift < 70; shift += 7) {
      const byte = input.byte();
      low |= (byte & 127) * 2 ** shift;
      high |= (byte & 127) * 2 ** (shift - 32);
      if (byte < 128) return from(low, high);
    }
    throw new RangeError('A number of more than 64 bits');
  },
  write: (value) => varint(Number(value)),
});

export const int32 = integer((low) => low);
export const uint32 = integer((low) => low >>> 0);
export const int64 = integer((low, high) => high * 2 ** 32 + (low >>> 0));
export const uint64 = integer((low, high) => (high >>> 0) * 2 ** 32 + (low >>> 0));
export const bool = integer((low, high) => (low | high) !== 0);

/** A number without a name reads as 0, as from a server that knows more reasons than this app. */
export const enumeration = (names: Record<number, string>) => integer((low) => (low in names ? low : 0));

export const double: Kind = {
  wire: 1,
  create: (value = 0) => value,
  read(input) {
    const bytes = input.take(8);
    return new DataView(bytes.buffer, bytes.byteOffset).getFloat64(0, true);
  },
  write(value) {
    const bytes = new Uint8Array(8);
    new DataView(bytes.buffer).setFloat64(0, value, true);
    return bytes;
  },
};

const takeBytes = (input: Input) => input.take(uint32.read(input));
const decoder = new TextDecoder();
const encoder = new TextEncoder();

export const bytes: Kind = {
  wire: 2,
  create: (value = new Uint8Array()) => value,
  read: takeBytes,
  write: (value) => value,
};

export const string: Kind = {
  wire: 2,
  create: (value = '') => value,
  read: (input) => decoder.decode(takeBytes(input)),
  write: (value) => encoder.encode(value),
};

/** A message within a message. */
export const part = (type: MessageType<any>): Kind => ({
  wire: 2,
  create: (value) => (value instanceof type ? value : new type(value)),
  read: (input) => type.fromBuffer(takeBytes(input)),
  write: (value) => value.toBuffer(),
});

/** An entry of a map, as [key, value]. */
export function entry(keyKind: Kind, valueKind: Kind): Kind {
  const pair = part(message<any>({ key: [1, keyKind], value: [2, valueKind] }));
  return {
    wire: 2,
    create: ([key, value]) => [key, valueKind.create(value)],
    read(input) {
      const { key, value } = pair.read(input);
      return [key, value];
    },
    write: ([key, value]) => pair.write(pair.create({ key, value })),
  };
}

class Input {
  private at = 0;

  constructor(private readonly bytes: Uint8Array) {}

  get isLeft() {
    return this.at < this.bytes.length;
  }

  byte() {
    return this.bytes[this.move(1)];
  }

  take(length: number) {
    return this.bytes.subarray(this.move(length), this.at);
  }

  private move(length: number) {
    const start = this.at;
    this.at += length;
    if (this.at > this.bytes.length) throw new RangeError('The message ends in the middle of a field');
    return start;
  }
}

/** The values in one record: one, or several numbers of a list. None when the field is unknown or of another type. */
function readRecord(input: Input, wire: number, kind?: Kind): any[] {
  if (wire === kind?.wire) return [kind.read(input)];
  if (wire === 0) int64.read(input);
  else if (wire === 1) input.take(8);
  else if (wire === 5) input.take(4);
  else if (wire !== 2) throw new RangeError(`No field has the wire type ${wire}`);
  else {
    const packed = new Input(takeBytes(input));
    const values = [];
    while (kind && packed.isLeft) values.push(kind.read(packed));
    return values;
  }
  return [];
}

function varint(value: number): number[] {
  let low = value >>> 0;
  let high = Math.floor(value / 2 ** 32) >>> 0;
  const bytes = [];
  while (high || low > 127) {
    bytes.push((low & 127) | 128);
    low = ((low >>> 7) | (high << 25)) >>> 0;
    high >>>= 7;
  }
  return [...bytes, low];
}
