import type { ComponentProps } from 'react';
import { DirectionType } from '../../../common/enums.ts';
import { KtText } from '../../../ui/display/KtText.tsx';

type Options = ComponentProps<typeof KtText> & { side: DirectionType };

/** Where somebody sits, in the colour of the pair: blue is East and West, red is South and North. */
export const SeatBadge = ({ side, children = DirectionType.getText(side), color = '#c6c6c6', ...options }: Options) => (
  <KtText
    bgColor={side === DirectionType.east || side === DirectionType.west ? '#1a54ab' : '#992e22'}
    borderRadius={3}
    color={color}
    fontSize="tiny"
    fontWeight={500}
    textAlign="center"
    {...options}
  >
    {children}
  </KtText>
);
