type Options = { color: string; width?: number; height?: number; marginTop?: number; marginBottom?: number };

export const KtLine = ({ color, width, height = 0.5, marginTop, marginBottom }: Options) => (
  <div style={{ flex: 'none', width, height, marginTop, marginBottom, background: color }} />
);
