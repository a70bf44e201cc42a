import { call } from '../call.ts';
import { endpoints } from '../endpoints.ts';

/** Lets a player in, by the scanned text of the ticket. */
export const staffCheckMatchTicket = (ticket: string) => call(endpoints.staffCheckMatchTicket, { qrcode_text: ticket });

/** Gives a seat device to its match, by the text that the device shows. */
export const scanQRCodeBindMatchDevice = (code: string) =>
  call(endpoints.scanQRCodeBindMatchDevice, { qrcode_text: code });
