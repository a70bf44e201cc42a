/** A frame is a header of 12 bytes and one message. The header names the message by two command ids. */
const headerLength = 12;

export const Encoder = {
  /** The length has 16 bits, so a body must stay below 65,536 bytes. */
  gameEncode(mainCmdId: number, subCmdId: number, body: Uint8Array): Uint8Array<ArrayBuffer> {
    const frame = new Uint8Array(headerLength + body.length);
    const header = new DataView(frame.buffer);
    header.setUint8(3, headerLength);
    header.setUint16(4, body.length);
    header.setUint16(6, mainCmdId);
    header.setUint16(8, subCmdId);
    frame.set(body, headerLength);
    return frame;
  },
};

export const Decoder = {
  /** Gives main command id, sub command id and the body, which is a view of the frame. Throws when the frame is cut. */
  gameDecode(frame: Uint8Array): [mainCmdId: number, subCmdId: number, body: Uint8Array] {
    const header = new DataView(frame.buffer, frame.byteOffset, frame.byteLength);
    const start = header.getUint8(3);
    const end = start + header.getUint16(4);
    if (end > frame.length) throw new RangeError(`The frame has ${frame.length} bytes of ${end}`);
    return [header.getUint16(6), header.getUint16(8), frame.subarray(start, end)];
  },
};
