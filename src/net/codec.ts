// biome-ignore-all lint/suspicious/noExplicitAny: the generated interfaces hold the types of all fields
import { BinaryReader, BinaryWriter, WireType } from '@bufbuild/protobuf/wire';

const { Varint, Bit64, LengthDelimited } = WireType;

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

/** A type of field. `as` names the operation that reads its bytes, and the one that writes them. */
type Kind = {
  as: 'int32' | 'uint32' | 'int64' | 'uint64' | 'bool' | 'double' | 'string' | 'bytes';
  wire: WireType;
  create(value?: any): any;
  /** From what was read, and to what is written. */
  unpack(raw: any): any;
  pack(value: any): any;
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
      const input = new BinaryReader(bytes);
      while (input.pos < input.len) {
        const [number, wire] = input.tag();
        const field = byNumber.get(number);
        if (field?.many) values[field.name] ??= [];
        if (wire === field?.kind.wire) {
          const value = read(input, field.kind);
          if (field.many) values[field.name].push(value);
          else values[field.name] = value;
        } else if (field?.many && wire === LengthDelimited) {
          const packed = new BinaryReader(input.bytes());
          while (packed.pos < packed.len) values[field.name].push(read(packed, field.kind));
        } else {
          input.skip(wire, number);
        }
      }
      return new Type(values);
    }

    toBuffer() {
      const output = new BinaryWriter();
      for (const { name, number, kind, many } of table) {
        const { as, wire, pack } = kind;
        const items = (many ? [...this[name]] : [this[name]]).map(pack);
        if (many && wire !== LengthDelimited) {
          if (!items.length) continue;
          output.tag(number, LengthDelimited).fork(); // numbers share one record
          for (const item of items) output[as](item as never);
          output.join();
        } else {
          for (const item of items) if (many || !isDefault(item)) output.tag(number, wire)[as](item as never);
        }
      }
      return output.finish();
    }
  } as unknown as MessageType<T>;
}

const read = (input: BinaryReader, { as, unpack }: Kind) => unpack(input[as]());

/** Such a field isn't sent. */
const isDefault = (raw: unknown) => (raw instanceof Uint8Array ? !raw.length : !raw);

const kind = (as: Kind['as'], wire: WireType, none: unknown): Kind => ({
  as,
  wire,
  create: (value = none) => value,
  unpack: (raw) => (typeof raw === 'bigint' ? Number(raw) : raw),
  pack: (value) => value,
});

export const int32 = kind('int32', Varint, 0);
export const uint32 = kind('uint32', Varint, 0);
export const int64 = kind('int64', Varint, 0);
export const uint64 = kind('uint64', Varint, 0);
export const bool = kind('bool', Varint, false);
export const double = kind('double', Bit64, 0);
export const string = kind('string', LengthDelimited, '');
export const bytes = kind('bytes', LengthDelimited, new Uint8Array());

/** A number without a name reads as 0, as from a server that knows more reasons than this app. */
export const enumeration = (names: Record<number, string>): Kind => ({
  ...int32,
  unpack: (value) => (value in names ? value : 0),
});

/** A message within a message. */
export const part = (type: MessageType<any>): Kind => ({
  ...bytes,
  create: (value) => (value instanceof type ? value : new type(value)),
  unpack: (raw) => type.fromBuffer(raw),
  pack: (value) => value.toBuffer(),
});

/** An entry of a map, as [key, value]. */
export function entry(keyKind: Kind, valueKind: Kind): Kind {
  const Pair = message<any>({ key: [1, keyKind], value: [2, valueKind] });
  return {
    ...bytes,
    create: ([key, value]) => [key, valueKind.create(value)],
    unpack(raw) {
      const { key, value } = Pair.fromBuffer(raw) as any;
      return [key, value];
    },
    pack: ([key, value]) => new Pair({ key, value }).toBuffer(),
  };
}
