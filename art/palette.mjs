/**
 * How Pemvo looks, in five lines:
 * 1. Surfaces are near black with a breath of blue: page #141619, cards #1E242A, bars #161C21, raised #222A31.
 * 2. Warm gold #D5C56D marks what can be pressed or is chosen, and nothing else; its gradient runs light to deep.
 * 3. Words are greys: #E5E5E5 to read, #CCCCCC beside it, #999999 for hints and icons at rest, #666666 when off.
 * 4. Icons are round-ended lines, 1.6 px at 22 px; the chosen one is filled with gold. Corners are soft, shadows few.
 * 5. Colour is rare and means something: suit red #D3262E, own side blue #1A54AB, other side red #992E22, green #2E985F.
 */
export const color = {
  page: '#141619',
  card: '#1E242A',
  bar: '#161C21',
  raised: '#222A31',
  line: '#363D4C',

  goldLight: '#F4EAB8',
  gold: '#D5C56D',
  goldDeep: '#A48C40',
  goldShade: '#5E5026',
  /** As the word below its picture. */
  chosenTab: '#EAD51F',

  text: '#E5E5E5',
  textSoft: '#CCCCCC',
  hint: '#999999',
  off: '#666666',

  red: '#D3262E',
  alert: '#F63437',
  ownSide: '#1A54AB',
  otherSide: '#992E22',
  green: '#2E985F',
  greyBlue: '#63758C',
  blue: '#8FA9D6',

  face: '#FBFAF5',
  ink: '#15181C',
};

/** Membership levels 0 to 3: everybody, silver, gold, black gold. */
export const levels = [
  { light: '#5A6573', deep: '#39424D', ink: '#E5E5E5' },
  { light: '#F4F6F9', deep: '#9AA6B6', ink: '#161616' },
  { light: '#FBF0BE', deep: '#C39F3A', ink: '#161616' },
  { light: '#3A3A3D', deep: '#121214', ink: '#E4C938' },
];
