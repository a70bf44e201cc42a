/** One page of a list; the first is 1. */
export const page = <T>(rows: T[], { page, pageSize }: { page: number; pageSize: number }): T[] =>
  rows.slice((page - 1) * pageSize, page * pageSize);
