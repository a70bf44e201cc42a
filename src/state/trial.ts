/** What a form has sent to make something new. Its answer may have got lost: then the next try is still about the same thing. */
export type Trial = {
  /** The names under which the open form has sent it, the latest first. */
  sent: string[];
  /** Those from when the same form was open before. */
  earlier: string[];
  /** The latest that the user had before the first of `sent`, by number, if that is known. */
  latest: number | null;
};

/** Of a form that opens, for the first time or again. */
export const beginTrial = (last?: Trial): Trial => ({
  sent: [],
  earlier: last ? [...last.earlier, ...last.sent] : [],
  latest: null,
});

/** A refused try has made nothing, so nobody looks for it later. One of the same name may still have made something. */
export function forgetTry({ sent, earlier }: Trial, name: string): void {
  const names = sent.includes(name) ? sent : earlier;
  if (names.includes(name)) names.splice(names.indexOf(name), 1);
}
