import { pick } from '../../src/common/language.ts';

/** Longer than any place for it. */
export const long = () =>
  pick(
    '全国大众掼蛋公开赛华东赛区城市选拔赛第十二轮暨年度总决赛资格争夺战',
    '全國大眾摜蛋公開賽華東賽區城市選拔賽第十二輪暨年度總決賽資格爭奪戰',
    'The Twelfth Round of the National Guandan Open, East China Regional Qualifier, with Seats in the Annual Final',
  );
