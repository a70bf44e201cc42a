/** Places where people meet to play: the pictures behind venues and zones, and the badges of two zones. */
import { gold, suit, text } from '../../art/kit.mjs';
import { color } from '../../art/palette.mjs';
import { blurred, bokeh, card, cardBack, dice, fan, group, photo, tableTop, teacup } from './figures.mjs';

/**
 * The scenes' paths also write 918, 594 and the middle, 459, as plain numbers, so a change of
 * these two alone would leave parts of the pictures behind.
 */
const [width, height] = [918, 594];
const scene = (colors, content) => photo([width, height], colors, content);

/**
 * Gives markup, not a drawing: whatever comes later in the joined string covers what came before.
 * The tint may be a reference such as url(#shade), which needs a definition of that id in the same
 * picture.
 */
const fill = (path, tint, opacity = 1) => `<path d="${path}" fill="${tint}" opacity="${opacity}"/>`;
const stroke = (path, tint, weight, opacity = 1) =>
  `<path d="${path}" fill="none" stroke="${tint}" stroke-width="${weight}" stroke-linecap="round" stroke-linejoin="round" opacity="${opacity}"/>`;
/**
 * The size is the radius. The light comes from a gradient with the id glow, which the surrounding
 * picture has to define.
 */
const glow = (x, y, size, opacity = 1) =>
  `<circle cx="${x}" cy="${y}" r="${size}" fill="url(#glow)" opacity="${opacity}"/>`;

/** A red lantern that shines, hung up at x, y. */
const lantern = (x, y, scale = 1, tint = '#C8322E') =>
  group(
    x,
    y,
    scale,
    `${glow(0, 62, 150)}${stroke('M0-200V22', '#2A1510', 3)}<rect x="-16" y="20" width="32" height="9" rx="3" fill="${color.goldDeep}"/>
    <ellipse cx="0" cy="62" rx="48" ry="36" fill="${tint}"/><ellipse cx="0" cy="62" rx="26" ry="35" fill="#FF8A4A" opacity=".5"/>
    ${stroke('M0 27V97M-24 31C-38 50-38 74-24 93M24 31C38 50 38 74 24 93', '#FFD58A', 2, 0.5)}
    <rect x="-16" y="95" width="32" height="9" rx="3" fill="${color.goldDeep}"/>${stroke('M-6 106V136M0 106V144M6 106V136', '#E0A24A', 3)}`,
  );

/** A roof with raised ends, its ridge at x, y. */
const roof = (x, y, half, rise, tint) => {
  // For roof(459, 128, 190, 78) the eave is at 206, the ridge runs from 364 to 554 at 128, and the
  // raised ends reach 239 and 679 at a height of 190.
  const eave = y + rise;
  // Left open on purpose of use: closed along the underside it makes the body, and as it stands it
  // makes the dark line, which so leaves the underside without one.
  const edge = `M${x - half - 30} ${eave - 16}C${x - half * 0.8} ${eave - 4} ${x - half * 0.55} ${y + 8} ${x - half * 0.5} ${y}H${x + half * 0.5}C${x + half * 0.55} ${y + 8} ${x + half * 0.8} ${eave - 4} ${x + half + 30} ${eave - 16}`;
  return `${fill(`${edge}L${x + half} ${eave + 8}H${x - half}Z`, tint)}${stroke(edge, '#000', 5, 0.35)}`;
};

/**
 * Seven tops, 153 apart, run from the left edge to the right one. They take seven numbers from
 * random, so calling this earlier or later changes what else is drawn with the same generator.
 */
const hills = (y, tint, random, size = 60) => {
  const tops = Array.from({ length: 7 }, (_, i) => [i * (width / 6), y - random() * size]);
  // The slice shifts the index: tops[i] is the top before the one at hand. Both control points lie
  // halfway between the two, each at the height of its own end, so the curve is level at the tops
  // and has no kinks.
  const path = tops.slice(1).map(([x, top], i) => {
    const middle = (tops[i][0] + x) / 2;
    return `C${middle} ${tops[i][1]} ${middle} ${top} ${x} ${top}`;
  });
  // The shape goes down to the lower edge of the picture, so whatever should show in front of the
  // hills must be drawn after them.
  return fill(`M0 ${height}V${tops[0][1]}${path.join('')}V${height}Z`, tint);
};

/** An evening over tea, behind a carved window. */
function teahouse() {
  const random = dice(3);
  // Nine bars from x 130 to 786, which keeps them within the window from 110 to 808. Bars and
  // rails are joined into one path and stroked together.
  const bars = Array.from({ length: 9 }, (_, i) => `M${130 + i * 82} 40V300`).join('');
  const rails = [90, 170, 250].map((y) => `M110 ${y}H808`).join('');
  // The inner svg crops the blurred hills to the window, as they would otherwise reach across the
  // whole wall. Its viewBox repeats its own place and size, so coordinates inside mean the same as
  // outside. The lattice follows to lie over the view.
  return scene(
    ['#6B4426', '#21120A'],
    `<rect x="110" y="40" width="698" height="260" fill="#1C3046"/>${glow(640, 120, 150, 0.8)}<circle cx="640" cy="120" r="34" fill="#F7E9C0"/>
     <svg x="110" y="40" width="698" height="260" viewBox="110 40 698 260">${blurred(hills(290, '#14283A', random))}</svg>${stroke(bars + rails, '#2E190D', 9)}<rect x="104" y="34" width="710" height="272" fill="none" stroke="#2E190D" stroke-width="18"/>
     ${lantern(60, 40, 0.8)}${lantern(858, 40, 0.8)}${tableTop(width, height, 400, 0.12)}
     ${teacup(220, 440, 0.8)}${teacup(690, 470, 0.95)}${fan(['H9', 'S9', 'D9', 'C9'], 455, 490, { scale: 0.95, spread: 13 })}`,
  );
}

/** The old city wall and its gate, when the lamps go on. */
function cityWall() {
  const random = dice(7);
  // Teeth 34 wide with gaps of 22; the last runs from 896 over the right edge. They end at 330,
  // two below the top of the wall at 328, so that no seam shows between them.
  const merlons = Array.from({ length: 17 }, (_, i) => `M${i * 56} 300H${i * 56 + 34}V330H${i * 56}Z`).join('');
  // Bricks lie on a grid of 32 by 18 and are 30 by 16, which leaves joints of 2. Two may fall on
  // one spot and then tint it twice. They take their random numbers before the hills do, though
  // they are painted later.
  const bricks = Array.from({ length: 90 }, () => {
    const [x, y] = [Math.round(random() * 30) * 32, 346 + Math.round(random() * 10) * 18];
    return `<rect x="${x}" y="${y}" width="30" height="16" fill="${random() < 0.5 ? '#fff' : '#000'}" opacity=".06"/>`;
  }).join('');
  // The gate comes after the bricks and hides those that fall on it. The upper roof has its eave
  // at 146, below the lower one's ridge at 128, and so overlaps it.
  return scene(
    ['#C8693F', '#2B2036'],
    `${glow(700, 190, 260)}<circle cx="700" cy="200" r="44" fill="#FFE0A0"/>${blurred(hills(320, '#5A3346', random, 90))}
     ${fill('M330 300V200H588V300Z', '#4A2A26')}${[370, 430, 490, 550].map((x) => `<rect x="${x - 12}" y="228" width="24" height="56" fill="#FFC66B" opacity=".85"/>`).join('')}
     ${roof(459, 128, 190, 78, '#2C2226')}${roof(459, 96, 100, 50, '#3A2A2C')}
     ${fill(`M0 328H${width}V${height}H0Z${merlons}`, '#5E4C46')}${bricks}
     ${fill('M374 594V470C374 360 544 360 544 470V594Z', '#1A1214')}${glow(459, 520, 130, 0.9)}${stroke('M374 594V470C374 360 544 360 544 470V594', '#8A7468', 12)}
     ${lantern(320, 400, 0.55)}${lantern(598, 400, 0.55)}`,
  );
}

/** A pavilion on the lake, before the first guests come. */
function lake() {
  const random = dice(11);
  const leaves = Array.from({ length: 26 }, () => {
    const [x, y] = [random() * width, 470 + random() * 110];
    // Leaves grow towards the viewer: at y 470 the half width is 19, at 580 it would be 52. The
    // flat ellipse makes them lie on the water.
    const size = 16 + (y - 460) * 0.3;
    return `<ellipse cx="${x}" cy="${y}" rx="${size}" ry="${size * 0.34}" fill="${random() < 0.5 ? '#3F7F63' : '#2F6A55'}"/>`;
  }).join('');
  // Takes its place and size as one array, so that map can call it directly. The petals turn about
  // their foot at 0, 8; the upright one comes last to lie in front, and its turn of 0 picks the
  // lighter pink.
  const lotus = ([x, y, size]) =>
    group(
      x,
      y,
      size,
      `${stroke('M0 8V44', '#2F6A55', 5)}${[-46, 46, -24, 24, 0].map((turn) => `<path d="M0 8C-15-8-10-30 0-42C10-30 15-8 0 8Z" fill="${turn ? '#F2A7B5' : '#FBD3D9'}" transform="rotate(${turn} 0 8)"/>`).join('')}`,
    );
  // The water starts at 370 and must follow both rows of hills, which reach down to the lower
  // edge. The pavilion's posts start at 290, and the roof drawn after them covers their tops down
  // to 296.
  return scene(
    ['#F0C9A0', '#4C8C94'],
    `${glow(250, 170, 300)}<circle cx="250" cy="180" r="38" fill="#FFF3D0"/>${blurred(hills(310, '#7FA7A2', random, 110))}${hills(345, '#5C8E8B', random, 60)}
     <rect y="370" width="${width}" height="230" fill="#4C8C94"/>${Array.from({ length: 16 }, (_, i) => `<rect x="${150 + random() * 200}" y="${384 + i * 11}" width="${50 + random() * 90}" height="3" rx="1.5" fill="#FFF3D0" opacity=".4"/>`).join('')}
     ${fill('M560 400H820V414H560Z', '#4A3A33')}${[590, 650, 730, 790].map((x) => `<rect x="${x - 5}" y="290" width="10" height="112" fill="#8A2F28"/>`).join('')}
     ${roof(690, 196, 130, 92, '#34423F')}<circle cx="690" cy="190" r="10" fill="${color.goldDeep}"/>${fill('M580 372H800V384H580Z', '#8A2F28')}
     ${leaves}${[
       [180, 500, 1],
       [410, 530, 1.25],
       [860, 520, 1.1],
       [70, 545, 0.9],
     ]
       .map(lotus)
       .join('')}`,
  );
}

/** A rosewood table from above, in the middle of a deal. */
function table() {
  const grain = Array.from(
    { length: 22 },
    (_, i) => `M0 ${i * 28}C230 ${i * 28 + 18} 460 ${i * 28 - 16} 918 ${i * 28 + 8}`,
  ).join('');
  // The five are laid 57 apart from 345 to 573, so the third is at 459, the middle of the picture.
  // They turn from -6 to 6 degrees in steps of 3.
  const stones = ['S10', 'SJ', 'SQ', 'SK', 'SA'];
  return scene(
    ['#7A3B22', '#3A1810'],
    `${stroke(grain, '#2A0F08', 3, 0.35)}<rect x="150" y="82" width="618" height="430" rx="46" fill="#2A1008"/><rect x="162" y="94" width="594" height="406" rx="38" fill="url(#felt)"/>
     <rect x="182" y="114" width="554" height="366" rx="26" fill="none" stroke="${color.gold}" stroke-width="2" opacity=".5"/>
     ${stones.map((name, i) => card(name, 345 + i * 57, 300, (i - 2) * 3, 0.95)).join('')}
     ${[0, 1, 2, 3].map((i) => cardBack(420 + i * 22, 78, 0, 0.62) + cardBack(420 + i * 22, 520, 0, 0.62)).join('')}${teacup(74, 470, 0.62)}${teacup(850, 110, 0.62)}`,
  );
}

/** A street of lanterns on a feast day. */
function lanterns() {
  const random = dice(19);
  // Scale, height and count, from the farthest row to the nearest: lanterns get larger and fewer
  // as they come closer.
  const rows = [
    [0.42, 70, 9],
    [0.66, 60, 6],
    [1.1, 70, 4],
  ];
  const hung = rows.map(([scale, y, count], row) =>
    Array.from({ length: count }, (_, i) => {
      // Each lantern hangs in the middle of its share of the width, and the second row is shifted
      // by 0.3 of a share. With six of them a share is 153, so they go from 122.4 to 887.4 instead
      // of standing in line with the others.
      const x = ((i + 0.5 + (row % 2) * 0.3) * width) / count;
      return lantern(x, y + random() * 60 + row * 30, scale, ['#C8322E', '#D9572E', '#B3262E'][i % 3]);
    }).join(''),
  );
  // The order makes the depth: the far row is blurred, the second hangs behind the houses, and the
  // nearest comes last, in front of the roofs and the light on the ground.
  return scene(
    ['#2A1430', '#12080E'],
    `${bokeh(width, height, 46, random, ['#FF9A4A', '#FFD27A', '#E0524A'])}${blurred(hung[0])}${hung[1]}
     ${fill('M0 594V420L150 404V594ZM918 594V410L760 398V594Z', '#1A0C12')}${roof(40, 360, 150, 60, '#2A161C')}${roof(880, 350, 150, 60, '#2A161C')}
     ${fill('M0 594C300 520 620 520 918 594Z', '#FFB46A', 0.12)}${hung[2]}`,
  );
}

/** White walls, dark tiles and an umbrella in the rain. */
function alley() {
  const random = dice(23);
  // The drops become one path, so its opacity applies to them together and crossings don't turn
  // brighter.
  const rain = Array.from({ length: 130 }, () => {
    const [x, y] = [random() * width, random() * height];
    return `M${x} ${y}l-7 26`;
  }).join('');
  // Perspective by height: the farther down, the wider they scatter and the larger they are. At y
  // 430 they lie within 91 of the middle and are 10 in half width; at 590 it would be 299 and 42.
  const stones = Array.from({ length: 34 }, () => {
    const y = 430 + random() * 160;
    const spread = (y - 360) * 1.3;
    const x = 459 + (random() - 0.5) * 2 * spread;
    return `<ellipse cx="${x}" cy="${y}" rx="${(y - 380) * 0.2}" ry="${(y - 380) * 0.05}" fill="#B9C6CE" opacity=".28"/>`;
  }).join('');
  // Both walls share the left one's coordinates. For the right one the origin moves to the right
  // edge and x is mirrored, so the far end at 400 lands on 518 and the lane stays open between
  // them.
  const wall = (way) =>
    group(
      way < 0 ? 0 : width,
      0,
      1,
      `<g transform="scale(${way < 0 ? 1 : -1} 1)">${fill('M0 120L400 300V420L0 594Z', '#D5DADA')}${fill('M0 120L400 300V420L0 594Z', 'url(#shade)')}
       ${fill('M-10 78L412 282V304L-10 134Z', '#2C3338')}${stroke('M-10 78L412 282', '#4A545B', 6)}
       ${fill('M120 300L190 318V452L120 480Z', '#3A2A24')}${fill('M250 306L292 318V360L250 356Z', '#FFC978', 0.9)}</g>`,
    );
  // The walls follow the stones and cover those that stray over the lane's edge at its far end.
  // The rain comes last, over everything.
  return scene(
    ['#8FA3AD', '#3B4A52'],
    `${blurred(hills(320, '#6E858F', random, 60))}${glow(459, 330, 150, 0.6)}${fill('M398 420H520L918 594H0Z', '#56656D')}${stones}${wall(-1)}${wall(1)}
     ${stroke('M470 372V452', '#3A2A24', 5)}${fill('M396 392C404 322 536 322 544 392C526 380 512 380 496 392C484 380 456 380 444 392C428 380 412 380 396 392Z', '#B8352F')}
     ${stroke('M444 392C446 360 458 340 470 334C482 340 494 360 496 392', '#7E1F20', 3)}${fill('M448 400C456 392 484 392 492 400L502 500H438Z', '#2E4A66')}
     ${lantern(330, 250, 0.42)}${stroke(rain, '#E8F0F4', 1.6, 0.4)}`,
  );
}

/** A city on steep banks, and its bridge over the river. */
function river() {
  const random = dice(37);
  // Houses 27 wide stand 28 apart. The first starts at -10 and the last at 914, so the row runs
  // over both edges of the picture.
  const houses = Array.from({ length: 34 }, (_, i) => {
    const x = i * 28 - 10;
    // The sine gives the two banks their swells and the random part uneven roofs. The first house
    // has a sine of 0 and a top between 300 and 360; the fourth gets nearly the full 150 and ends
    // between about 150 and 210.
    const top = 360 - Math.abs(Math.sin(i * 0.55)) * 150 - random() * 60;
    const windows = Array.from({ length: 9 }, () => {
      // Three columns at 4, 11 and 18 fit into the width of 27. For a top below 330 the span turns
      // negative: at 350 the windows lie between 360 and 340, still on the house.
      const [dx, y] = [4 + Math.floor(random() * 3) * 7, top + 10 + random() * (330 - top)];
      return `<rect x="${x + dx}" y="${y}" width="4" height="5" fill="${random() < 0.8 ? '#FFD27A' : '#8FD0F0'}" opacity="${0.4 + random() * 0.6}"/>`;
    }).join('');
    return `<rect x="${x}" y="${top}" width="27" height="${410 - top}" fill="${i % 2 ? '#1B2540' : '#232F4E'}"/>${windows}`;
  }).join('');
  const shine = Array.from(
    { length: 70 },
    () =>
      `<rect x="${random() * width}" y="${415 + random() * 170}" width="${8 + random() * 40}" height="2.5" rx="1" fill="#FFCB78" opacity="${0.12 + random() * 0.4}"/>`,
  ).join('');
  // Two fans of 13 cables, each from the middle of its pylon to points 40 apart on the deck.
  // Pylons and deck are drawn afterwards and hide the ends.
  const cables = Array.from({ length: 13 }, (_, i) => `M250 236L${10 + i * 40} 420M668 236L${428 + i * 40} 420`).join(
    '',
  );
  return scene(
    ['#3A3566', '#0E1426'],
    `${glow(459, 380, 420, 0.7)}${houses}<rect y="405" width="${width}" height="190" fill="#121B33"/>${shine}
     ${stroke(cables, '#F0C98A', 1.4, 0.6)}${fill('M243 220H257V500H243ZM661 220H675V500H661Z', '#C9A46A')}${fill('M0 416H918V432H0Z', '#7A5E42')}
     ${Array.from({ length: 24 }, (_, i) => `<circle cx="${i * 40 + 6}" cy="412" r="3.5" fill="#FFE3A0"/>`).join('')}
     ${fill('M330 520H470L452 546H350Z', '#2C1A18')}${fill('M356 520V500H440V520Z', '#8A2F28')}${glow(398, 508, 60)}`,
  );
}

/** Through a round gate into a yard with bamboo. */
function yard() {
  const random = dice(41);
  const bamboo = Array.from({ length: 11 }, (_, i) => {
    const x = 290 + i * 34 + random() * 14;
    // A leaf is drawn from its root at 0, 0 and turned before it is moved, so it turns about the
    // point where it meets the stem.
    const leaves = Array.from({ length: 9 }, () => {
      const y = 110 + random() * 260;
      return `<path d="M0 0C16-8 34-6 46 4C30 8 14 8 0 0Z" fill="${random() < 0.5 ? '#6FA35A' : '#4E8449'}" transform="translate(${x} ${y}) rotate(${random() * 360})"/>`;
    }).join('');
    return `${stroke(`M${x} 90V460`, i % 2 ? '#5D8F4C' : '#3F7141', 8)}${leaves}`;
  }).join('');
  // Cuts the yard to a circle of 226. The ring drawn later has radius 233 and weight 16, so it
  // covers 225 to 241 and hides the cut edge.
  const gate = '<circle cx="459" cy="300" r="226"/>';
  return scene(
    ['#B9C4B4', '#5F6E62'],
    `<clipPath id="gate">${gate}</clipPath><rect width="${width}" height="${height}" fill="#D9D6C8"/><rect width="${width}" height="${height}" fill="url(#shade)"/>
     <g clip-path="url(#gate)"><rect width="${width}" height="${height}" fill="#CFE0C4"/>${glow(540, 170, 240)}${bamboo}${fill('M0 440H918V594H0Z', '#8B8F7C')}
       <ellipse cx="459" cy="446" rx="120" ry="26" fill="#6E7366"/>${fill('M440 460H478V520H440Z', '#5A5F54')}<ellipse cx="300" cy="486" rx="34" ry="14" fill="#6E7366"/><ellipse cx="618" cy="486" rx="34" ry="14" fill="#6E7366"/>
       ${fan(['H7', 'S7', 'D7'], 440, 432, { scale: 0.34, spread: 16 })}${teacup(516, 424, 0.3)}</g>
     <circle cx="459" cy="300" r="233" fill="none" stroke="#3C4440" stroke-width="16"/>${fill('M0 0H918V34C700 50 218 50 0 34Z', '#2C3338')}
     ${Array.from({ length: 31 }, (_, i) => `<circle cx="${i * 31}" cy="38" r="13" fill="#3C454B"/>`).join('')}`,
  );
}

/** The badge of a zone: its name's sign in a ring of gold. */
const badge = (colors, sign, name) =>
  photo(
    [320, 320],
    colors,
    `${glow(160, 140, 170, 0.8)}<circle cx="160" cy="160" r="122" fill="none" stroke="${gold}" stroke-width="7"/><circle cx="160" cy="160" r="108" fill="none" stroke="${gold}" stroke-width="2"/>
     ${text(sign, 160, 199, 112, { fill: gold, weight: 900 })}${suit(name, 160, 250, 26, gold)}`,
  );

/**
 * The scenes are drawn as soon as this module is imported. Their numbers come from their places in
 * the list: a scene put in before the lake would make the lake background-4 and shift those after
 * it.
 */
export const pictures = {
  ...Object.fromEntries(
    [teahouse, cityWall, lake, table, lanterns, alley, river, yard].map((draw, i) => [`background-${i + 1}`, draw()]),
  ),
  'zone-1': badge(['#1F6B57', '#0A211B'], '金', 'heart'),
  'zone-2': badge(['#2E4A86', '#0E1830'], '江', 'spade'),
};
