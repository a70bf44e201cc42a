/** One page of a list; the first is 1. */
export const page = <T>(rows: T[], { page, pageSize }: { page: number; pageSize: number }): T[] =>
  rows.slice((page - 1) * pageSize, page * pageSize);

/** The same for the hall, where the first is 0. */
export const hallPage = <T>(rows: T[], { pageno, pagesize }: { pageno: number; pagesize: number }): T[] =>
  page(rows, { page: pageno + 1, pageSize: pagesize });
