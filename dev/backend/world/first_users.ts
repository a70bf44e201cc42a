import { hashPassword, newUser, type User } from './accounts.ts';
import { firstCards } from './cards.ts';

/** All of them have the password "pemvo123". */
const people = ['南风知意', '老陈爱掼蛋', '小鱼', 'Anna', '雨花台高手', '阿杰', '秦淮河畔', '山城棒棒'];
/** Whoever runs a venue or zone has proved it. */
const realNames = ['林晓风', '陈国强', '余小敏', '', '周正', '王杰', '何雨晴', '罗大勇'];
const password = await hashPassword('pemvo123');

/** Works for the platform: an early account without a password, which has been open on every phone of the office. */
const tester = (): User => ({
  ...newUser(7, '86', '13800000009'),
  mnick: '平台测试员',
  is_set_nickname: 1,
  devices: Array.from({ length: 30 }, (_, i) => ({
    device_id: `office-${i + 1}`,
    device_brand: ['HUAWEI', 'Xiaomi', 'vivo', 'OPPO', 'HONOR'][i % 5],
    device_model: `测试机${i + 1}号`,
    ...(i % 10 === 4 ? { os_name: 'Web', browser_name: 'Chrome 148' } : { os_name: 'android' }),
    os_version: '14',
    login_time: Date.UTC(2026, 10, 30 - i, 9, 30) / 1000,
  })),
});

/** With whom a world begins. */
export const firstUsers = (): User[] =>
  people
    .map(
      (mnick, i): User => ({
        ...newUser(10001 + i, '86', String(13800000001 + i)),
        mnick,
        micon: String(i + 1),
        is_set_nickname: 1,
        password,
        mname: realNames[i],
        real_auth: realNames[i] ? 4 : 1,
        teammates: [1, 2, 6].map((step) => ({ userId: 10001 + ((i + step) % 8), since: '2026-10-01T12:00:00Z' })),
        cards: mnick === 'Anna' ? [] : firstCards(),
      }),
    )
    .concat(tester());
