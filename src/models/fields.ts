import * as v from 'valibot';

/** How one value of the server's JSON is read. Records are fields too, so they nest. */
export type Field<T = unknown> = v.GenericSchema<unknown, T>;

/** What a record becomes: `type GameProp = Model<typeof GameProp>`. */
export type Model<F extends Field> = v.InferOutput<F>;

/** A whole number; a real one is cut toward zero. */
export const int: Field<number> = v.pipe(v.number(), v.transform(Math.trunc));
/** The same where some servers write it as text. */
export const digits: Field<number> = v.pipe(
  v.union([v.number(), v.pipe(v.string(), v.regex(/^-?\d+$/), v.transform(Number))]),
  v.transform(Math.trunc),
);
export const real: Field<number> = v.number();
export const text: Field<string> = v.string();
export const flag: Field<boolean> = v.boolean();
/** A value of any kind, kept as it came. */
export const any: Field = v.unknown();
/** An ISO 8601 text, in local time where it names no zone. */
export const time: Field<Date> = v.pipe(
  v.string(),
  v.regex(/^\d{4}-\d\d-\d\d([T ]\d\d:\d\d(:\d\d(\.\d+)?)?(Z|[+-]\d\d:?\d\d)?)?$/i),
  // a date alone would otherwise be read as UTC
  v.transform((iso) => new Date(iso.length === 10 ? `${iso}T00:00` : iso)),
  v.date(),
);

export const list = <T>(element: Field<T>): Field<T[]> => v.array(element);
/** Values under keys of the server's choice. */
export const map = <T>(value: Field<T>): Field<Record<string, T>> => object(v.record(v.string(), value));
/** One of the `entries` that may be absent. */
export const optional = <T>(field: Field<T>): Field<T | null> => v.nullish(field, null) as Field<T | null>;
/** For a record that holds others of its own kind. */
export const lazy = <T>(field: () => Field<T>): Field<T> => v.lazy(field);

// valibot would take an array for an object
const object = <T>(schema: v.GenericSchema<object, T>): Field<T> =>
  v.pipe(
    v.unknown(),
    v.check((json) => !Array.isArray(json)),
    schema as Field as Field<T>,
  );

type Fields = Record<string, Field>;
type Values<F extends Fields> = { [K in keyof F]: Model<F[K]> | null };

/**
 * A record with the server's own keys, in the server's order. An absent key becomes null, so that encoding
 * (`JSON.stringify`) writes every key; keys that it doesn't name go.
 */
export function record<F extends Fields>(fields: F): Field<Values<F>> {
  const make = () =>
    object(v.object(Object.fromEntries(Object.entries(fields).map(([key, field]) => [key, optional(field)]))));
  let made: Field | undefined;
  // Made when first used: the app has hundreds of fields, and its start needs few of them.
  return v.lazy(() => (made ??= make())) as Field as Field<Values<F>>;
}

/** Values under keys that, unlike the fields of a record, must be there. */
export const entries = <F extends Fields>(fields: F): Field<{ [K in keyof F]: Model<F[K]> }> =>
  object(v.object(fields)) as Field as Field<{ [K in keyof F]: Model<F[K]> }>;

/** Reads a value from JSON, or throws a TypeError. The error names the place but not the value, which may be a secret. */
export function decode<T>(field: Field<T>, json: unknown): T {
  const result = v.safeParse(field, json, { abortEarly: true });
  if (result.success) return result.output;
  const [issue] = result.issues;
  throw new TypeError(`${v.getDotPath(issue) ?? 'value'}: expected ${issue.expected ?? 'another value'}`);
}

/** Reads a record on as another kind that shares keys with it. */
export const convert = <T>(target: Field<T>, source: object): T => decode(target, JSON.parse(JSON.stringify(source)));
