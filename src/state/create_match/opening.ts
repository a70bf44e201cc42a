import { MatchLevel } from '../../common/enums.ts';
import { RegionUtil } from '../../models/region.ts';
import { UserInfoProvider } from '../account.ts';
import { CommunityDetailsProvider, UnionDetailsProvider } from '../circles.ts';
import { read } from '../holder.ts';
import { type ConfigContent, defaultsOf } from './defaults.ts';
import { type BasicParam, CreateMatchProvider } from './draft.ts';
import { formOf, keptDraft } from './keeping.ts';
import { type SavedMatch, settingsOf } from './prefill.ts';

let latest = 0;

/**
 * Fills the draft for the form: with a match that is to be changed, with a template, or with what a new match begins with;
 * and with what the user has put aside there. False if another opening has come in between.
 */
export async function openDraft(
  basics: BasicParam,
  { edit, template }: { edit?: SavedMatch; template?: SavedMatch } = {},
): Promise<boolean> {
  const opening = ++latest;
  const settings = edit
    ? settingsOf(edit, basics)
    : template
      ? settingsOf(template, basics, { isTemplate: true })
      : defaultsOf(basics, await organiserOf(basics));
  const isTemplate = !edit && template !== undefined;
  const kept = await keptDraft(formOf({ ...basics, matchId: settings.matchId ?? null, isTemplate }));
  if (opening !== latest) return false;
  read(CreateMatchProvider).begin(basics, settings, { isTemplate, kept });
  return true;
}

async function organiserOf({ matchLevel, creatorId }: BasicParam): Promise<ConfigContent> {
  if (matchLevel === MatchLevel.personal) {
    const { mnick, province, city } = read(UserInfoProvider);
    return { name: mnick ?? '', address: RegionUtil.formatRegion({ province: province ?? '', city: city ?? '' }) };
  }
  if (matchLevel !== MatchLevel.union && matchLevel !== MatchLevel.community) return { name: '', address: '' };
  const { title, address, provinceId, cityId, areaId } =
    matchLevel === MatchLevel.union ? read(UnionDetailsProvider, creatorId) : read(CommunityDetailsProvider, creatorId);
  const code = { province: provinceId, city: cityId, area: areaId };
  const region = address ? null : await RegionUtil.getRegionStringByCode(code);
  return { name: title ?? '', address: address || (region ? RegionUtil.formatRegion(region) : '') };
}
