/**
 * How many characters a text may have that others read, by the server's name for it. Its field takes no more, and the
 * development back end refuses what comes without one.
 */
export const textLimits = {
  /** Of a match, a venue or a zone. */
  title: 60,
  address: 100,
  /** Each of those who hold a match. */
  organizer: 50,
  /** Of a prize or a person. */
  name: 50,
  /** What a venue or zone says about itself. */
  memo: 500,
  rule_explain: 500,
  score_rule: 500,
  team_name: 50,
  intro: 50,
  real_name: 50,
  id_card: 50,
  remark: 50,
  msg_content: 200,
};
