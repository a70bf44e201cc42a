import { useHolder } from '../../state/useHolder.ts';
import { VipInfoProvider } from '../../state/vip.ts';
import { KtText } from '../../ui/display/KtText.tsx';

/** For how long the user's level still holds. Once that is over, the experience decides. */
export function VipValidity({ color }: { color: string }) {
  const { isInfinite, leftDays, vipExp } = useHolder(VipInfoProvider);
  const figure = (value: number | null) => <b style={{ fontWeight: 500 }}>{value ?? 0}</b>;
  return (
    <KtText color={color} fontSize="small">
      {isInfinite ? (
        '无限期'
      ) : (leftDays ?? 0) > 0 ? (
        <>{figure(leftDays)} 天后到期</>
      ) : (
        <>当前经验值为 {figure(vipExp)}</>
      )}
    </KtText>
  );
}
