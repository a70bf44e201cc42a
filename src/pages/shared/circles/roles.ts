import { CircleRole, type Code } from '../../../common/enums.ts';

/** The creator removes everybody else, an administrator only those who run nothing. */
export function mayRemove(role: Code, targetRole: Code): boolean {
  if (targetRole === CircleRole.creator) return false;
  return role === CircleRole.creator || (role === CircleRole.administrator && targetRole !== CircleRole.administrator);
}
