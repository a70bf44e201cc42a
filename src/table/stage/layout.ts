import { Mesh, MeshGeometry, type Texture } from 'pixi.js';
import { measure } from './boxes.ts';
import { Component, centre, type Pair, type Place, topLeft, VisibleTextComponent } from './components.ts';
import type { TextLook } from './text.ts';

/** Stacks its visible children, each in the middle of the width, and becomes as high as they need. */
export class LayoutComponent extends Component {
  private static readonly spacing = 20;

  constructor(
    private readonly rows: Component[],
    place: Place & { size: Pair },
  ) {
    super(place);
    this.addChild(...rows);
    this.updateLayout();
  }

  updateLayout(): void {
    const [width] = this.size;
    let y = 0;
    for (const row of this.rows) {
      if (!row.isVisible) continue;
      const [, height] = row.size;
      row.position.set(width / 2, y + height / 2);
      y += height + LayoutComponent.spacing;
    }
    this.size = [width, Math.max(0, y - LayoutComponent.spacing)];
  }
}

/** Lays cells of one size in rows, each row and all of them together in the middle. */
export class GridLayoutComponent extends Component {
  constructor(
    private readonly cell: Pair,
    private readonly maxColumns: number,
    place: Place & { size: Pair },
  ) {
    super({ anchor: topLeft, ...place });
    this.on('childAdded', this.layOut, this);
    this.on('childRemoved', this.layOut, this);
  }

  private layOut(): void {
    const [cellWidth, cellHeight] = this.cell;
    const [width, height] = this.size;
    const cells = this.children as Component[];
    const columns = Math.max(1, Math.min(this.maxColumns, Math.floor((width + 25) / (cellWidth + 25))));
    const rows = Math.ceil(cells.length / columns);
    const top = (height - (rows * (cellHeight + 20) - 20)) / 2;
    cells.forEach((cell, i) => {
      const row = Math.floor(i / columns);
      const inRow = Math.min(columns, cells.length - row * columns);
      const left = (width - (inRow * (cellWidth + 25) - 25)) / 2;
      const x = left + (i % columns) * (cellWidth + 25) + cellWidth / 2;
      cell.position.set(x, top + row * (cellHeight + 20) + cellHeight / 2);
    });
  }
}

/** One line of pieces in different colours. */
export class RichTextComponent extends Component {
  private readonly pieces: VisibleTextComponent[];

  constructor(
    private readonly spans: { text: string; look: TextLook }[],
    place: Omit<Place, 'size'> = {},
  ) {
    super({ anchor: centre, ...place });
    this.pieces = spans.map(({ text, look }) => new VisibleTextComponent(text, look, { anchor: topLeft }));
    this.addChild(...this.pieces);
    this.arrange();
  }

  updateSpanText(index: number, text: string): void {
    if (!this.spans[index] || this.spans[index].text === text) return;
    this.spans[index].text = text;
    this.pieces[index].text = text;
    this.arrange();
  }

  private arrange(): void {
    let x = 0;
    this.spans.forEach(({ text, look }, i) => {
      this.pieces[i].x = x;
      x += (text ? measure(text, look) : 0) + 1;
    });
    this.size = [x, this.spans[0].look.size];
  }
}

/** The corners of a square and the ends of the slice, as parts of a turn against the clock from 12. */
const turns = [0, 1 / 8, 3 / 8, 5 / 8, 7 / 8, 1];

/** A round picture cut to a slice that shrinks with `progress`: what is missing grows clockwise from 12. */
export class CircularImageProgressComponent extends Component {
  private readonly geometry: MeshGeometry;
  private shown = 1;

  constructor(image: Texture, radius: number, place: Omit<Place, 'size'> = {}) {
    super({ anchor: topLeft, ...place, size: [2 * radius, 2 * radius] });
    this.geometry = new MeshGeometry({
      positions: new Float32Array(14),
      uvs: new Float32Array(14),
      indices: new Uint32Array(turns.slice(1).flatMap((_, i) => [0, i + 1, i + 2])),
    });
    this.addChild(new Mesh({ geometry: this.geometry, texture: image }));
    this.cut();
  }

  get progress(): number {
    return this.shown;
  }

  set progress(progress: number) {
    // A step too small to be seen would cost a whole frame.
    const steps = 3 * this.size[0];
    const next = Math.round(steps * Math.min(1, Math.max(0, progress || 0))) / steps;
    if (next === this.shown) return;
    this.shown = next;
    this.cut();
  }

  private cut(): void {
    const { positions, uvs } = this.geometry;
    [[0.5, 0.5], ...turns.map((turn) => onSquare(Math.min(turn, this.shown)))].forEach(([x, y], i) => {
      uvs[2 * i] = x;
      uvs[2 * i + 1] = y;
      positions[2 * i] = x * this.size[0];
      positions[2 * i + 1] = y * this.size[1];
    });
    this.geometry.getBuffer('aPosition').update();
    this.geometry.getBuffer('aUV').update();
  }
}

/** Where a hand that has turned back so far points at the edge of a square of side 1. */
function onSquare(turn: number): Pair {
  const angle = turn * 2 * Math.PI;
  const [x, y] = [-Math.sin(angle), -Math.cos(angle)];
  const reach = 2 * Math.max(Math.abs(x), Math.abs(y));
  return [0.5 + x / reach, 0.5 + y / reach];
}
