import { logger } from './logger.ts';

const fields = /yyyy|MM|dd|HH|mm|ss/g;
const fullTime = 'yyyy-MM-dd HH:mm:ss';

/** In seconds. */
export const day = 86_400;

/** From more seconds than this on, whole days are counted. */
export const ScoreBoardConfig = { countdownByDays: 3 * day };

/** Clock, dates and durations in the device's time zone. Timestamps are whole seconds, as the server sends them. */
export const KtTimeUtil = {
  getNow: () => Date.now(),
  getNowBySecond: () => Math.trunc(Date.now() / 1000),

  timeFormatByMilliSecond: (milliseconds: number) => format(new Date(milliseconds), fullTime),
  /** Patterns are made of yyyy, MM, dd, HH, mm and ss; all else is copied. */
  timeFormat: (seconds: number, pattern = fullTime) => format(new Date(seconds * 1000), pattern),
  formatTimestampForTodayOrNot: (seconds: number) =>
    KtTimeUtil.timeFormat(seconds, KtTimeUtil.isToday(seconds) ? 'HH:mm' : 'MM月dd日'),

  isToday: (seconds: number) => isDayFromToday(seconds, 0),
  isTomorrow: (seconds: number) => isDayFromToday(seconds, 1),
  isOvermorrow: (seconds: number) => isDayFromToday(seconds, 2),

  /** 0 for a text that names no time. */
  stringToTimestamp(text: string, pattern = fullTime): number {
    const time = parse(text, pattern);
    return time ? Math.trunc(time.getTime() / 1000) : 0;
  },
  stringToDateTime(text: string): Date {
    const time = parse(text, fullTime);
    if (!time) throw new Error('Error parsing date string');
    return time;
  },

  /** A time of this device, as the servers take it: in that of Beijing, which is UTC+8 all year. */
  toBeijing: (text: string) =>
    new Date((KtTimeUtil.stringToTimestamp(text) + 8 * 3600) * 1000).toISOString().slice(0, 19).replace('T', ' '),

  /** "04:05", from an hour on "01:04:05". */
  formatDuration(seconds: number): string {
    const left = Math.max(0, Math.trunc(seconds));
    const parts = [Math.trunc(left / 3600), Math.trunc((left % 3600) / 60), left % 60];
    return (parts[0] ? parts : parts.slice(1)).map((part) => String(part).padStart(2, '0')).join(':');
  },
};

function format(time: Date, pattern: string): string {
  const values: Record<string, number> = {
    yyyy: time.getFullYear(),
    MM: time.getMonth() + 1,
    dd: time.getDate(),
    HH: time.getHours(),
    mm: time.getMinutes(),
    ss: time.getSeconds(),
  };
  return pattern.replace(fields, (field) => String(values[field]).padStart(field.length, '0'));
}

function parse(text: string, pattern: string): Date | null {
  const found = new RegExp(`^${pattern.replace(fields, '(?<$&>\\d+)')}`).exec(text)?.groups;
  if (!found) {
    logger.error(`Error parsing date string: ${text}`);
    return null;
  }
  const { yyyy = 1970, MM = 1, dd = 1, HH = 0, mm = 0, ss = 0 } = found;
  return new Date(+yyyy, +MM - 1, +dd, +HH, +mm, +ss);
}

function isDayFromToday(seconds: number, days: number): boolean {
  const date = new Date();
  date.setDate(date.getDate() + days);
  return new Date(seconds * 1000).toDateString() === date.toDateString();
}
