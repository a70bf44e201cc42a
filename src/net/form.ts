import { createUUID } from '../common/device.ts';
import type { Bytes } from '../platform/services.ts';

export type Form = { type: string; bytes: Bytes };

/**
 * What a request carries, as servers read it. The browser's own `FormData` sends each line break as two characters: texts
 * come back changed, and are too long where they just fit.
 */
export async function formOf(fields: [name: string, value: unknown][]): Promise<Form> {
  const boundary = `pemvo-${createUUID()}`;
  const parts = fields.flatMap(([name, value]) => {
    const head = `--${boundary}\r\nContent-Disposition: form-data; name="${name}"`;
    if (!(value instanceof Blob)) return [`${head}\r\n\r\n${value}\r\n`];
    const fileName = (value instanceof File ? value.name : 'blob').replace(/["\r\n]/g, encodeURIComponent);
    const type = value.type || 'application/octet-stream';
    return [`${head}; filename="${fileName}"\r\nContent-Type: ${type}\r\n\r\n`, value, '\r\n'];
  });
  const whole = new Blob([...parts, `--${boundary}--\r\n`]);
  return { type: `multipart/form-data; boundary=${boundary}`, bytes: new Uint8Array(await whole.arrayBuffer()) };
}
